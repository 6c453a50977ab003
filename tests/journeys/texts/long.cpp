// A server may send longer texts than the sample's. In a world where each is twice as long as the longest of its kind,
// the pages still show all of their lines.
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/TitleBar.h"
#include "stage/base/text16.h"
#include "tests/support/Journey.h"
#include "tests/support/sights.h"

namespace {

constexpr const char* COLUMNS[] = {"name", "title", "sub_title", "description", "product_name"};

// Repeated up to that many letters. What stands in braces is filled in by the game, and only once.
std::string stretched(const std::string& text, std::size_t length) {
    // Texts with markup are left alone, since repeating their letters would tear the tags apart.
    if (text.empty() || text.find('<') != std::string::npos) return text;
    const std::vector<std::string> own = stage::letters(text);
    std::vector<std::string> again;
    bool isFilledIn = false;
    for (const std::string& letter : own) {
        // The flag is set before the letter is judged and cleared after it, so both braces and
        // what they enclose stay out of the repeated part. A `%` is left out as well.
        if (letter == "{") isFilledIn = true;
        if (!isFilledIn && letter != "%") again.push_back(letter);
        if (letter == "}") isFilledIn = false;
    }
    std::string result = text;
    // Counts letters, not bytes. For "ab{x}c" and 10, `own` has 6 letters and `again` is a, b, c,
    // so "abca" is added: "ab{x}cabca". A text that is long enough stays as it is, and an empty
    // `again` ends the loop before the remainder is taken.
    for (std::size_t i = own.size(); i < length && !again.empty(); ++i)
        result += again[(i - own.size()) % again.size()];
    return result;
}

void lengthen(sample::GameServer& game) {
    // Rows are gathered here and put only after the loop over them, so that no table changes while
    // it is being walked.
    std::vector<std::pair<std::string, stage::Value>> changed;
    for (const auto& [table, rows] : game.master.tables()) {
        if (table.find("scenario") != std::string::npos || table.find("client") != std::string::npos) continue;
        for (const char* const column : COLUMNS) {
            std::size_t longest = 0;
            for (const auto& [id, row] : rows)
                if (!row.value.isNone()) longest = std::max(longest, stage::letters(row.value[column].toText()).size());
            // Nothing in this column has any letters, so there is no length to double.
            if (longest == 0) continue;
            for (const auto& [id, row] : rows) {
                if (row.value.isNone() || !row.value.has(column)) continue;
                stage::Value longer = row.value;
                longer.set(column, stretched(row.value[column].toText(), 2 * longest));
                changed.emplace_back(table, longer);
            }
            // Each entry is a copy of a whole row. Putting them column by column lets the next
            // copy start from the texts already lengthened; gathered over all columns, the last
            // copy would undo the others.
            for (const auto& [name, row] : changed) game.master.put(name, row, game.now());
            changed.clear();
        }
    }
}

class LongTexts : public Journey {
protected:
    LongTexts() : Journey(960) {
        // Done in the constructor, so the long texts are in place before the test body takes the
        // player home.
        world.with([](sample::GameServer& game) { lengthen(game); });
        world.changePlayer("otori", [](sample::Player& player, auto&) {
            player.status.gold = 999'999'999;
            for (auto& present : player.presents) {
                // Presents belong to the player and not to the master tables, so `lengthen` does
                // not reach them.
                present.title = stretched(present.title, 24);
                present.description = stretched(present.description, 40);
                present.item_num = 99'999'999;
            }
        });
    }

    // By its text or name, or the first whose name begins so.
    static std::string control(const std::string& wanted) {
        // A trailing dash marks a prefix: "unit-" gives the first name seen that starts so. Other
        // words, and a prefix without a match, come back unchanged for `tap` to look up.
        for (const auto* const it : seen<stage::DisplayObject>())
            if (wanted.ends_with('-') && it->name().starts_with(wanted)) return it->name();
        return wanted;
    }
    // The page, and what the taps lead to.
    void show(const std::string& page, const std::vector<std::string>& taps = {}) {
        PageController::openAlone(page);
        hand.until([&] { return PageController::isCurrent(page) && !seen<TitleBar>().empty(); }, page);
        std::string name = "long-" + page;
        picture(name);
        for (const std::string& wanted : taps) {
            // Looked up only now, because the control may belong to a page that the previous tap
            // has opened.
            tap(control(wanted));
            hand.until([] { return !PageController::isExecuting() && !DialogController::isExecuting(); }, wanted);
            hand.until([] { return !LoadingView::instance().isShowing(); }, wanted);
            // The name grows with the path: "long-QuestMapPage", then "long-QuestMapPage-area-",
            // then "long-QuestMapPage-area--quest-".
            picture(name += "-" + wanted);
        }
        // A dialog left open would lie over the page that the next call opens.
        if (DialogController::currentDialog()) goBack(), rest();
    }
};

TEST_F(LongTexts, LoseNoLines) {
    // One login serves the whole list, so the pages follow one another in the same running game.
    goHome("otori");
    for (const char* const page :
         {"PresentBoxPage", "EventQuestMainPage", "UnitEvolutionItemPage", "DeckEditPage", "SupportMenuPage",
          "HelpCategoryListPage", "CampaignPage", "ProfilePage", "GachaPage", "ShopPage", "UnionJoinedTopPage"})
        show(page);
    show("MyPage", {"myPage_icon_news"});
    show("MissionNotePage", {"最初の鐘"});
    show("UnitListPage", {"unit-"});
    show("UnitStrengthenBaseUnitSelectPage", {"unit-", "これにする"});
    show("QuestMapPage", {"area-", "quest-", "accompany-"});
}

} // namespace
