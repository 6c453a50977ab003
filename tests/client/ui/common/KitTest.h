// The game at its title, with a plain picture for each that the kit needs.
#pragma once

#include "client/core/MainGpuSprite.h"
#include "tests/support/GameTest.h"

class KitTest : public GameTest {
protected:
    KitTest() {
        // Packed once for the whole process, since the result is the same for each test; the
        // constructor still writes the files anew each time.
        static const auto files = [] {
            std::vector<stage::pack::Picture> pictures;
            for (const auto& [name, width, height] : PICTURES)
                pictures.push_back({.name = name, .pixels = colour(width, height)});
            const stage::pack::Atlas atlas = stage::pack::packAtlas(pictures);
            return std::pair(stage::pack::writePng(atlas.sheet),
                             stage::Bytes(atlas.description.begin(), atlas.description.end()));
        }();
        // The sheet and its description are written before start(), so that the game finds them
        // when it looks for its pictures.
        write("ui/common/commonUI.png", files.first);
        write("ui/common/commonUI.xml", files.second);
        start();
    }

    // Adds the thing at very high priority and hands back what the sprite returns, so that a test
    // can create and keep it in one expression.
    template <class Thing> std::shared_ptr<Thing> put(std::shared_ptr<Thing> thing) {
        return MainGpuSprite::instance()->addChildAtByPriority(std::move(thing), DisplayPriorityKey::VERY_HIGH);
    }

private:
    struct Size {
        const char* name;
        int width, height;
    };
    // A test of something that needs another picture has to add its name and size here.
    static constexpr Size PICTURES[] = {
        {"popupCommon_button_usual", 168, 64},  {"popupCommon_button_over", 168, 64},
        {"popupCommon_button_reject", 168, 64}, {"commonButtonS_3pts_usual", 80, 50},
        {"commonButtonS_3pts_over", 80, 50},    {"commonBaseB_9pts", 224, 224},
        {"bannerGoogleplay", 240, 80},          {"headerCommon_panel_AP", 132, 38},
        {"headerCommon_panel_jewel", 112, 38},  {"footerCommon_buttonA_usual", 120, 80},
    };
};
