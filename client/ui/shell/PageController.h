// The one place where the game changes pages. It keeps a stack of entries and only the top one's page alive; going back
// builds the page below anew.
//
//     PageController::addPage<UnitListPage>({.selected = unit});
#pragma once

#include "client/ui/shell/Pages.h"
#include "client/ui/shell/stackEntries.h"
#include "client/ui/shell/viewBases.h"

class PageController final {
public:
    using Entry = Pages::Entry;

    [[nodiscard]] static const std::shared_ptr<PageBase>& currentPage(); // none before the first
    [[nodiscard]] static bool isCurrent(std::string_view name);          // that class, or one derived from it
    [[nodiscard]] static bool isExecuting();                             // a change is under way
    // At once when no change is under way, else in the first frame in which none is.
    static void afterChange(std::function<void()> call);
    // Callers may arrange it right before they close or add a page; `entry` and Pages::entry make what they put there.
    [[nodiscard]] static std::vector<Entry>& getStack();

    // Over the pages that are open, or in place of them all. Both are dropped while a change is under way.
    template <class Page> static void addPage(typename Page::Parameter parameter = {}) {
        addPage(entry<Page>(std::move(parameter)));
    }
    template <class Page> static void openAlone(typename Page::Parameter parameter = {}) {
        openAlone(entry<Page>(std::move(parameter)));
    }
    // A page that other parts know only by name.
    static void addPage(std::string_view name) { addPage(Pages::entry(name)); }
    static void openAlone(std::string_view name) { openAlone(Pages::entry(name)); }
    static void addPage(Entry entry);
    static void openAlone(Entry entry);
    // The top `count` entries give way to this page, or to these with the last one on top. While a change is under way
    // nothing happens, not to the stack either, and the answer is false.
    template <class Page> static bool replaceTop(std::size_t count, typename Page::Parameter parameter = {}) {
        return replaceTop(count, {entry<Page>(std::move(parameter))});
    }
    static bool replaceTop(std::size_t count, std::vector<Entry> entries);
    // The home page when the stack is not that deep, or for 0 and less.
    static void closePage(int closeCount = 1);
    static void displayDefaultPage();
    // Whatever was interrupted, this page opens; the current one goes without its hide animation.
    static void reset(std::string_view name = "TitlePage");

    template <class Page> [[nodiscard]] static Entry entry(typename Page::Parameter parameter = {}) {
        static_assert(HasOwnName<Page>, "the page needs a NAME of its own");
        return {Page::NAME, makerOf<PageBase, Page>(std::move(parameter))};
    }

    PageController() = delete;
};

// One line in a page's own .cpp lets others open it by name, with its default parameters:
//
//     const OpensByName<ShopPage> byName;
template <class Page> struct OpensByName final {
    OpensByName() {
        Pages::add(Page::NAME, [] { return PageController::entry<Page>(); });
    }
};
