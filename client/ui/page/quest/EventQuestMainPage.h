// The events that are open, as a menu and as banners that pass by themselves. It stays as it was built: only the
// banners move.
#pragma once

#include "client/ui/page/quest/QuestPageBase.h"
#include "client/ui/page/quest/questRules.h"

class HorizontalSlideView;

class EventQuestMainPage final : public QuestPageBase {
public:
    static constexpr std::string_view NAME = "EventQuestMainPage";
    static constexpr int SLIDE_INTERVAL_TIME = 3; // seconds

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;

private:
    struct Tap { // on a banner, until the finger has moved too far
        int page = 0;
        double distance = 0;
    };

    void addCarousel();
    [[nodiscard]] std::shared_ptr<stage::DisplayObject> addArrow(bool pointsLeft);
    void addMenu();
    void touchCarousel(stage::TouchEvent& event);
    void advanceCarousel(stage::FrameEvent& event);
    void carouselMoved();
    void open(const ListedEvent& listed, bool stackFlag);
    [[nodiscard]] stage::TexturePtr bannerOf(const ListedEvent& listed) const;

    std::vector<ListedEvent> _events;
    std::vector<const ListedEvent*> _bannerEvents; // by page: an announced event has none
    std::shared_ptr<HorizontalSlideView> _slideView;
    std::shared_ptr<stage::DisplayObject> _leftArrowButton, _rightArrowButton;
    double _timeCount = 0;
    std::optional<Tap> _tap;
};
