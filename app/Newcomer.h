// Plays the tutorial as somebody who does what the screen asks for: taps through a talk, touches what the cursor points
// at, strikes an enemy, waves a result away. For the visit without a display, and for the tests.
#pragma once

#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/PageController.h"
#include "stage/testing/Hand.h"

class Newcomer final {
public:
    explicit Newcomer(stage::Stage& stage) : _stage(stage) {}

    [[nodiscard]] bool isInTutorial() const {
        return PageController::currentPage() && PageController::getStack().back().name.starts_with("Tutorial");
    }
    // Under the tip of the cursor; none while there is none.
    [[nodiscard]] std::optional<stage::Point> pointedAt() const {
        constexpr double REACH = 36;
        if (const auto* const cursor = find("cursorTapBelow")) return stage::Point{cursor->x(), cursor->y() + REACH};
        if (const auto* const cursor = find("cursorTapAbove")) return stage::Point{cursor->x(), cursor->y() - REACH};
        return std::nullopt;
    }

    // One touch, if the screen asks for any. The choice is that of the companion in the middle.
    void goOn() {
        if (tapIfFree(ScenarioPlayer::TOUCH_AREA_NAME) || tapIfFree("friendIcon")) return;
        if (const auto point = pointedAt()) return tap(*point);
        if (PageController::isCurrent("TutorialCharaSelectPage")) tapIfFree("take-along");
        if (!PageController::isCurrent("BattlePage")) return;
        for (const char* const name : {"mark enemy 1", "mark enemy 2", "mark enemy 3", "result-board"})
            if (tapIfFree(name)) return;
        tap({8, 320}); // beside a new unit, or its details
    }

    // Asks before each frame. Throws when that takes longer than anybody needs for the whole tutorial.
    void playUntil(const std::function<bool()>& holds, std::string_view what) {
        constexpr int FRAMES_A_TOUCH = 6;
        constexpr double SECONDS = 900;
        int frames = 0;
        const auto play = [&] {
            if (holds()) return true;
            if (++frames % FRAMES_A_TOUCH == 0) goOn();
            return false;
        };
        _hand.until(play, what, SECONDS);
    }
    void playUntilPage(std::string_view name) {
        playUntil([name] { return PageController::isCurrent(name); }, name);
    }

private:
    // Whoever taps on while a question comes up puts it off.
    void tap(stage::Point point) {
        if (_hand.canTap(point)) _hand.tap(point);
    }
    [[nodiscard]] const stage::DisplayObject* find(std::string_view name) const { return find(name, *_stage.root()); }
    [[nodiscard]] static const stage::DisplayObject* find(std::string_view name, const stage::DisplayObject& within) {
        if (!within.visible()) return nullptr;
        if (within.name() == name) return &within;
        if (const auto* const container = dynamic_cast<const stage::Container*>(&within)) {
            for (const auto& child : container->children())
                if (const auto* const found = find(name, *child)) return found;
        }
        return nullptr;
    }
    bool tapIfFree(std::string_view name) {
        const stage::DisplayObject* const object = find(name);
        if (!object) return false;
        const stage::Rect box = object->bounds(_stage.root().get());
        const stage::Point middle{box.x + box.width / 2, box.y + box.height / 2};
        for (const stage::DisplayObject* hit = _stage.root()->hit(middle); hit; hit = hit->parent()) {
            if (hit != object) continue;
            tap(middle);
            return true;
        }
        return false;
    }

    stage::Stage& _stage;
    stage::testing::Hand _hand{_stage};
};
