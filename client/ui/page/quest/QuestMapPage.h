// The areas of one difficulty on three pages of map. A touch on one opens its quests.
#pragma once

#include "client/ui/page/quest/QuestPageBase.h"

#include <array>

class DifficultySelectPanel;
class HorizontalSlideView;
class PageControllBar;

class QuestMapPage final : public QuestPageBase {
public:
    static constexpr std::string_view NAME = "QuestMapPage";
    static constexpr const char *DIFFICULTY_NORMAL = "ノーマル", *DIFFICULTY_HARD = "ハード";

protected:
    void loadAssets() override;
    void createContents() override;

private:
    static constexpr int PAGE_COUNT = 3;

    void addMap();
    [[nodiscard]] std::shared_ptr<stage::DisplayObject> addArrow(bool pointsLeft);
    void showAreas();
    void changeDifficulty();
    void showPlace(); // by arrows and dots
    void showSymbols(bool areVisible);

    std::shared_ptr<HorizontalSlideView> _map;
    std::array<std::shared_ptr<SpriteWrapper>, PAGE_COUNT> _symbols; // they lie over the map, and never slide
    std::shared_ptr<stage::DisplayObject> _leftArrow, _rightArrow;
    std::shared_ptr<PageControllBar> _dots;
    std::shared_ptr<DifficultySelectPanel> _difficultyPanel;
    int _lastPage = 0; // that is unlocked
};
