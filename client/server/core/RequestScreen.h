// All that requests put on the screen. They know no view: the application defines these, in client/core.
#pragma once

#include <functional>
#include <string>
#include <vector>

class RequestScreen final {
public:
    using Call = std::function<void()>;

    // The one button of the popup "通信エラー", and where the popup stands.
    struct ErrorPopup {
        std::string buttonLabel = {}; // empty: "タイトルへ", which leads there; any other closes the popup alone
        Call pressed = {};            // after a button with a label of its own
        bool aboveAll = true;         // false: among the ordinary dialogs
    };

    // --- Overlays ---
    static void setConnecting(bool isShown);
    static void setLoading(bool isShown);
    // Fetches these packs, if any, over the open page. Nothing takes touches until `endDownload`.
    static void beginDownload(std::vector<std::string> packs, Call done);
    static void endDownload(); // also in the middle of it

    // --- Dialogs. None of them is lost in a change of dialogs. ---
    static void showMessage(const std::string& body, Call confirmed, bool aboveAll); // in place of all others
    static void showError(const std::string& body, const ErrorPopup& popup);
    [[nodiscard]] static bool mayAsk(); // no dialog is changing, and no answer is awaited that closes one
    // No question has come above the dialog that waits for an answer, which closes the one on top.
    [[nodiscard]] static bool mayAnswer();
    // Those that fail together share one question. Swept away unanswered, it counts as a yes.
    static void askForRetry(Call retry, bool locksBars);
    static void showBadVersion(bool aboveAll);
    static void closeDialog(int count = 1); // all of them for 0

    // --- Pages. None of them is lost in a change of pages. ---
    static void openTitle();
    static void closePage();    // dropped in a change, which takes the player off that page as it is
    static void openPageAnew(); // the one that is open, without its dialogs; dropped in the same way
    static void openHome();
    enum class Pages { Keep, Close }; // what becomes of those that are open: it leads back to them, or to the title
    static void openMaintenance(const std::string& title, const std::string& body, Pages pages);

    [[nodiscard]] static bool isPageChanging();
    static void afterDialogChange(Call call); // at once when none is under way

    RequestScreen() = delete;
};
