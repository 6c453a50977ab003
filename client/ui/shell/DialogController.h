// The one place where dialogs open and close. It keeps a stack of entries and only the top one's dialog alive, over one
// dim that swallows touches beside it.
//
//     DialogController::addDialog<CommonAlertDialog>({.title = …, .body = …});
#pragma once

#include "client/ui/shell/layers.h"
#include "client/ui/shell/stackEntries.h"
#include "client/ui/shell/viewBases.h"

class DialogController final {
public:
    static constexpr double BG_ALPHA_NORMAL = 0.55;
    static constexpr double BG_ALPHA_DEEP = 0.8;

    struct Options {
        int displayPriority = DisplayPriorityKey::MEDIUM_HIGH; // 60 above header and footer, 70 for errors
        double bgAlpha = BG_ALPHA_NORMAL;
        bool stackFlag = true; // without it, the stack becomes this one dialog
    };
    struct Entry {
        std::function<std::shared_ptr<DialogBase>()> make;
        int displayPriority;
    };

    [[nodiscard]] static const std::shared_ptr<DialogBase>& currentDialog();
    [[nodiscard]] static bool isExecuting();
    // At once when no change is under way, else in the first frame in which none is.
    static void afterChange(std::function<void()> call);

    // Dropped while a change is under way; errors (priority 70) wait for its end instead.
    template <class Dialog> static void addDialog(typename Dialog::Parameter parameter = {}) {
        addDialog<Dialog>(std::move(parameter), Options());
    }
    template <class Dialog> static void addDialog(typename Dialog::Parameter parameter, Options options) {
        addDialog({makerOf<DialogBase, Dialog>(std::move(parameter)), options.displayPriority}, options);
    }
    static void addDialog(Entry entry, Options options);
    // For what an answer opens, which may come in the middle of a change and must not be dropped.
    template <class Dialog> static void addAfterChange(typename Dialog::Parameter parameter = {}) {
        addAfterChange<Dialog>(std::move(parameter), Options());
    }
    template <class Dialog> static void addAfterChange(typename Dialog::Parameter parameter, Options options) {
        afterChange([=] { addDialog<Dialog>(parameter, options); });
    }
    // All of them for 0 and less; then `closed` runs when the last has gone, while another dialog cannot be added yet.
    static void closeDialog(int closeCount = 1, std::function<void()> closed = nullptr);
    // Also while a change is under way: the dialog that was to come does not.
    static void closeAll();
    // Whatever was interrupted, all is closed at once.
    static void reset();

    DialogController() = delete;
};
