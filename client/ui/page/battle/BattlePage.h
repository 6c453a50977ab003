// Where quests, event quests and union attacks are fought. It always becomes the whole stack:
//
//     TUserQuestResumeDataModel::save(writeQuest(*quest)); // first: the battle changes the quest in place
//     PageController::openAlone<BattlePage>({.start = {quest}});
#pragma once

#include "client/battleSystem/rules/Battle.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/viewBases.h"

class BattleContext;
struct BattleSetup;

class BattlePage : public PageBase {
public:
    static constexpr std::string_view NAME = "BattlePage";
    struct Parameter {
        BattleStart start;                 // the page takes the quest out: it cannot be fought twice
        std::optional<std::uint64_t> seed; // none: another battle each time
    };

    explicit BattlePage(std::shared_ptr<Parameter> parameter);

    [[nodiscard]] BattleContext* context() const { return _context.get(); } // while the page lives
    void startHideAnimation(Callback callback) override;
    void dispose() override;

protected:
    virtual void arrange(BattleSetup& /*setup*/) {} // a scripted battle puts in its rules, manner and script
    void createContents() override;

private:
    void openOrbShop(Callback closed);
    void leave(bool isClear);

    std::shared_ptr<Parameter> _parameter;
    std::shared_ptr<BattleContext> _context;
    std::shared_ptr<PageBase> _orbShop; // while it is open; it stands beside this page
    std::optional<HiddenBars> _hiddenBars;
};
