/*
 * Shows the player's numbers in five panels and lets stamina recover with time. Changes in
 * `UserStatusData` come in through `show`, which reads the new value and hands it to a panel; the
 * panel clamps and keeps it, and the getters read it back from there. `updateRemainingTime` also
 * works the other way: it writes recovered points into `UserStatusData`, whose events then bring
 * them back to the panels. `UnionStatusData` decides only whether the union points look disabled.
 */
#include "client/ui/shell/Header.h"

#include "client/database/model/information.h"
#include "client/language/getString.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "client/utils/TextUtil.h"
#include "client/utils/amounts.h"

#include <fmt/format.h>

namespace {

constexpr double TOP = 2;
constexpr int LARGE = TextFieldUtil::TEXT_SIZE_MS, SMALL = TextFieldUtil::TEXT_SIZE_S;

class HeaderPanel : public SpriteWrapper {
protected:
    HeaderPanel(std::string_view picture, double x) : _picture(addChild(commonImage(picture))) { setPosition(x, TOP); }

    std::shared_ptr<TextFieldWrapper> addText(const stage::Rect& place, int size, const std::string& text = "0") {
        return addChild(TextFieldUtil::create(text, {.place = place,
                                                     .hAlign = stage::HAlign::Right,
                                                     .vAlign = stage::VAlign::Center,
                                                     .autoSize = stage::AutoSize::Squeeze,
                                                     .size = static_cast<double>(size),
                                                     .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}));
    }
    std::shared_ptr<ImageWrapper> addBar(std::string_view picture, double x, double y) {
        auto bar = addChild(commonImage(picture));
        bar->setPosition(x, y);
        return bar;
    }
    // Half of the whole gives half of `longest`: 75 of 150 with 12.2 makes a scale of 6.1. More
    // than the whole still gives a full bar. Zero of zero is NaN, which `clamp` would pass on,
    // hence `orZero` before it.
    static void fill(stage::DisplayObject& bar, double longest, double part, double whole) {
        bar.setScaleX(longest * std::clamp(stage::orZero(part / whole), 0.0, 1.0));
    }

    // From the home page, a touch leads to the shop.
    void leadToShop() {
        setTouchable(true);
        _picture->setTouchable(true);
        on<stage::TouchEvent>([](const stage::TouchEvent& event) {
            if (event.touch.phase == stage::Phase::Ended && PageController::isCurrent("MyPage"))
                PageController::addPage("ShopPage");
        });
    }

private:
    std::shared_ptr<ImageWrapper> _picture;
};

// What the player has of a number that has a limit.
class HeaderGaugePanel : public HeaderPanel {
public:
    [[nodiscard]] int current() const { return _current; }
    [[nodiscard]] int max() const { return _max; }
    // Bounded by what the panel can show and not by the maximum, since the value may lie above
    // that: 200 of 150 reads as 200, with a full bar.
    void setCurrent(int value) {
        _current = std::clamp(value, 0, _limit);
        _now->setText(std::to_string(_current));
        fill(*_bar, LONGEST_BAR, _current, _max);
    }
    void setMax(int value) {
        _max = std::clamp(value, 0, _limit);
        _most->setText("/" + std::to_string(_max));
        fill(*_bar, LONGEST_BAR, _current, _max);
    }

protected:
    HeaderGaugePanel(std::string_view picture, std::string_view bar, double x, int limit)
        : HeaderPanel(picture, x), _bar(addBar(bar, 27, 24)), _now(addText({28, 2, 50, 22}, LARGE)),
          _most(addText({76, 4, 48, 20}, SMALL, "/0")), _limit(limit) {}

    // Also true for 0 of 0, so a panel that has no values yet counts as full.
    [[nodiscard]] bool isFull() const { return _current >= _max; }

private:
    static constexpr double LONGEST_BAR = 12.2; // times its picture

    // Members are initialized in the order of their declaration, and each of these initializers
    // adds a child: the bar has to stay before the texts to lie under them.
    std::shared_ptr<ImageWrapper> _bar;
    std::shared_ptr<TextFieldWrapper> _now, _most;
    int _limit, _current = 0, _max = 0;
};

class HeaderAmountPanel : public HeaderPanel {
public:
    [[nodiscard]] int current() const { return _current; }
    void setCurrent(int value) {
        _current = std::clamp(value, 0, _limit);
        _text->setText(TextUtil::formatToCurrencyString(_current));
    }

protected:
    HeaderAmountPanel(std::string_view picture, double x, double width, int limit)
        : HeaderPanel(picture, x), _text(addText({36, 5, width, 28}, LARGE)), _limit(limit) {}

private:
    std::shared_ptr<TextFieldWrapper> _text;
    int _limit, _current = 0;
};

} // namespace

// This and the four panels below stand outside the unnamed namespace because the header declares
// them there; inside, they would be other classes.
class HeaderRankPanel final : public HeaderPanel {
public:
    explicit HeaderRankPanel(double x)
        : HeaderPanel("headerCommon_panel_rank", x), _bar(addBar("headerCommon_bar_exp", 84, 24)),
          _rank(addText({48, 2, 34, 22}, LARGE)), _next(addText({88, 3, 176, 20}, SMALL, "")) {}

    [[nodiscard]] int currentRank() const { return _currentRank; }
    [[nodiscard]] int currentExp() const { return _exp; }
    // Only stores the value. The bar and the text are drawn by `setCurrentRank`, so the experience
    // has to be set before the rank to be seen.
    void setCurrentExp(int value) { _exp = std::max(0, value); }
    void setCurrentRank(int value) {
        const int rank = std::clamp(value, 1, 999);
        _currentRank = rank;
        _rank->setText(std::to_string(rank));
        // The requirements are totals: if rank 5 begins at 1000 and rank 6 at 1500, 1200 points
        // are 200 of 500, the text tells 300 and the bar gets 15 * 0.4 = 6. Without a row for the
        // next rank both numbers are 0 and the bar is empty.
        const auto here = MRankModel::findone({{"rank", rank}}), above = MRankModel::findone({{"rank", rank + 1}});
        const int base = here ? here->required_exp : 0;
        const int span = above ? boundedRest(above->required_exp, base) : 0,
                  gained = above ? boundedRest(_exp, base) : 0;
        _next->setText(getString("あと{0}", TextUtil::fixDigit(span - gained, 8, "  ")));
        fill(*_bar, 15, gained, span);
    }

private:
    std::shared_ptr<ImageWrapper> _bar;
    std::shared_ptr<TextFieldWrapper> _rank, _next;
    int _currentRank = 0, _exp = 0;
};

class HeaderStaminaPanel final : public HeaderGaugePanel {
public:
    static constexpr int RECOVERY_TIME = 180; // seconds for each point
    // `updateRemainingTime` turns credited points back into periods one to one, so a larger value
    // here would move the time stamp too far.
    static constexpr int RECOVERY_AMOUNT = 1;

    explicit HeaderStaminaPanel(double x)
        : HeaderGaugePanel("headerCommon_panel_AP", "headerCommon_bar_AP", x, 9999),
          _countdown(addChild(stage::make<SpriteWrapper>())) {
        _countdown->setPosition(32, 40);
        _countdown->addChild(commonImage("cool_time_panel"));
        // `addText` puts the field on the panel; from there it moves into `_countdown`, so that
        // both are hidden together.
        _time = _countdown->addChild(addText({3, 0, 60, 22}, SMALL, ""));
        setRemainingTime(0);
        leadToShop();
    }

    void setRemainingTime(double seconds) {
        // Visibility is decided only here, so a stamina that becomes full hides the countdown with
        // the next call. 125 seconds read as 02:05.
        _countdown->setVisible(!isFull());
        const int whole = stage::toInt32(seconds);
        _time->setText(fmt::format("{:02}:{:02}", whole / 60, whole % 60));
    }

private:
    std::shared_ptr<SpriteWrapper> _countdown;
    std::shared_ptr<TextFieldWrapper> _time;
};

class HeaderCommandPointPanel final : public HeaderGaugePanel {
public:
    static constexpr int MAX_CP = 300;

    explicit HeaderCommandPointPanel(double x)
        : HeaderGaugePanel("headerCommon_panel_guildpoint", "headerCommon_bar_gp", x, 999),
          _disabled(addChild(commonImage("headerCommon_panel_guildpoint_disable"))) {
        setMax(MAX_CP);
        setEnabled(true);
    }
    void setEnabled(bool value) { _disabled->setVisible(!value); }

private:
    std::shared_ptr<ImageWrapper> _disabled;
};

class HeaderGoldPanel final : public HeaderAmountPanel {
public:
    explicit HeaderGoldPanel(double x) : HeaderAmountPanel("headerCommon_panel_currency", x, 120, 99'999'999) {}
};

class HeaderOrbPanel final : public HeaderAmountPanel {
public:
    explicit HeaderOrbPanel(double x) : HeaderAmountPanel("headerCommon_panel_jewel", x, 68, 9999) { leadToShop(); }
};

Header::Header() {
    setTouchable(true);
    addChild(stage::make<CommonPanel<Scale3Image, "header_panel_base_3pt", 96, 76>>(1136))->setX(-88);
    addChild(commonImage("signboard_button_base"))->setX(8);
    const auto add = [this]<class Panel>(std::shared_ptr<Panel>& panel, double x) {
        panel = addChild(stage::make<Panel>(x));
    };
    add(_rankPanel, 131);
    add(_staminaPanel, 408);
    add(_commandPointPanel, 543);
    add(_goldPanel, 677);
    add(_orbPanel, 845);
}

Header::~Header() = default;

void Header::dispose() {
    // Keeps the object alive until the base class has finished; the singleton may have held the
    // last reference.
    const auto self = releaseInstance();
    SpriteWrapper::dispose();
}

void Header::initialize() {
    UserStatusData::instance().on<UserStatusData::Changed>(
        whileAlive([this](const UserStatusData::Changed& changed) { show(changed.part); }));
    // Recovery would write; it begins with the clock's next step.
    for (const UserStatusData::Part part : UserStatusData::PARTS)
        if (part != UserStatusData::Part::Recovery) show(part);

    const auto showUnion = [this] { setCPPanelEnabled(!UnionStatusData::instance().isLocked()); };
    UnionStatusData::instance().on<UnionStatusData::Changed>(
        whileAlive([showUnion](const stage::Event&) { showUnion(); }));
    showUnion();
}

void Header::show(UserStatusData::Part part) {
    using Part = UserStatusData::Part;
    const UserStatusData& status = UserStatusData::instance();
    // There is no default, so that a compiler can warn of a part without a case.
    switch (part) {
    case Part::Exp:
        return setExp(status.exp());
    case Part::Rank:
        return setRank(status.rank());
    case Part::Stamina:
        return setStamina(status.stamina());
    case Part::MaxStamina:
        return setMaxStamina(status.maxStamina());
    case Part::UnionCP:
        return setCp(status.unionCP());
    case Part::Gold:
        return setGold(status.gold());
    case Part::Orbs:
        return setOrb(status.allOrbs());
    case Part::Recovery:
        return updateRemainingTime();
    }
}

int Header::rank() const {
    return _rankPanel->currentRank();
}
int Header::exp() const {
    return _rankPanel->currentExp();
}
int Header::stamina() const {
    return _staminaPanel->current();
}
int Header::maxStamina() const {
    return _staminaPanel->max();
}
int Header::cp() const {
    return _commandPointPanel->current();
}
int Header::gold() const {
    return _goldPanel->current();
}
int Header::orb() const {
    return _orbPanel->current();
}

void Header::setRank(int value) {
    _rankPanel->setCurrentRank(value);
}
void Header::setExp(int value) {
    _rankPanel->setCurrentExp(value);
}
void Header::setStamina(int value) {
    _staminaPanel->setCurrent(value);
}
void Header::setMaxStamina(int value) {
    _staminaPanel->setMax(value);
}
void Header::setCp(int value) {
    _commandPointPanel->setCurrent(value);
}
void Header::setGold(int value) {
    _goldPanel->setCurrent(value);
}
void Header::setOrb(int value) {
    _orbPanel->setCurrent(value);
}
void Header::setCPPanelEnabled(bool value) {
    _commandPointPanel->setEnabled(value);
}

void Header::updateRemainingTime() {
    constexpr std::int64_t PERIOD = HeaderStaminaPanel::RECOVERY_TIME;
    UserStatusData& status = UserStatusData::instance();
    const double now = DateUtil::currentTime();
    const std::int64_t since = status.staminaTimeStamp();
    const int stamina = status.stamina(), most = status.maxStamina();
    // No clock, no running recovery or no maximum yet: there is nothing to count. Written as
    // `!(now > 0)`, the test also catches NaN.
    if (!(now > 0) || since <= 0 || most <= 0) {
        _staminaPanel->setRemainingTime(0);
        return;
    }
    // Above the maximum nothing recovers, so the stamp becomes 0, the value that ends this method
    // at the test above.
    if (stamina > most) {
        status.setStaminaTimeStamp(0);
        return;
    }
    const double passed = now - static_cast<double>(since);
    int credited = 0;
    if (passed >= PERIOD) {
        // With a stamp 500 seconds old, 500 / 180 gives 2 whole periods and thus 2 points, or
        // fewer if the maximum is nearer. The minimum is taken in doubles, so a very long absence
        // cannot overflow the int.
        credited = static_cast<int>(std::min(std::trunc(passed / PERIOD) * HeaderStaminaPanel::RECOVERY_AMOUNT,
                                             static_cast<double>(most - stamina)));
        // Short of the maximum, the stamp moves on by whole periods, 360 seconds in the example,
        // and not to the present: the 140 seconds already waited count towards the next point. At
        // the maximum, 0 stops the recovery.
        const bool isFull = stamina + credited >= most;
        // The time is set first: the setters call this again, and must not credit the same points twice.
        status.setStaminaTimeStamp(isFull ? 0 : since + credited * PERIOD);
        status.setStamina(stamina + credited);
    }
    // `passed` still counts from the old stamp, so the credited periods are added: 180 * 3 - 500
    // leaves 40 seconds.
    _staminaPanel->setRemainingTime(PERIOD * (credited + 1.0) - passed);
}
