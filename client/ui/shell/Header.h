// The player's status along the top of the screen: rank, stamina, union points, gold and orbs. It hears of every
// change from the state holders. Between the server's answers, stamina recovers here.
#pragma once

#include "client/base/Run.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/widgets/wrappers.h"

class HeaderCommandPointPanel;
class HeaderGoldPanel;
class HeaderOrbPanel;
class HeaderRankPanel;
class HeaderStaminaPanel;

class Header final : public SpriteWrapper, public Singleton<Header> {
public:
    ~Header() override;

    // As they are shown: within what their panels can hold.
    [[nodiscard]] int rank() const;
    [[nodiscard]] int exp() const;
    [[nodiscard]] int stamina() const;
    [[nodiscard]] int maxStamina() const;
    [[nodiscard]] int cp() const;
    [[nodiscard]] int gold() const;
    [[nodiscard]] int orb() const;

    void setRank(int value);
    void setExp(int value);
    void setStamina(int value);
    void setMaxStamina(int value);
    void setCp(int value);
    void setGold(int value);
    void setOrb(int value); // bought and given ones
    void setCPPanelEnabled(bool value);

    // Credits the points that have fallen due, and counts down to the next. Called whenever the server's clock moves.
    void updateRemainingTime();

    void dispose() override; // the next `instance` is a new one

private:
    friend Singleton;
    Header();
    void initialize();
    void show(UserStatusData::Part part);

    std::shared_ptr<HeaderRankPanel> _rankPanel;
    std::shared_ptr<HeaderStaminaPanel> _staminaPanel;
    std::shared_ptr<HeaderCommandPointPanel> _commandPointPanel;
    std::shared_ptr<HeaderGoldPanel> _goldPanel;
    std::shared_ptr<HeaderOrbPanel> _orbPanel;
};
