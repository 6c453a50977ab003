#include "app/visit.h"

#include "client/ui/core/MainSprite.h"
#include "stage/testing/Hand.h"

#include <cstdio>
#include <stdexcept>

namespace {

class Visitor final {
public:
    Visitor(stage::Stage& stage, std::string pictures) : _stage(stage), _pictures(std::move(pictures)) {}

    void picture(const std::string& name) {
        const std::string file = _pictures + "/" + name + ".png";
        _hand.savePicture(file);
        std::printf("%s\n", file.c_str());
    }
    void waitFor(std::string_view text) {
        _hand.until([&] { return _hand.shows(text) || MainSprite::instance().isNoticeShown(); }, text);
        if (!_hand.shows(text)) throw std::runtime_error("The game could not begin.");
        _hand.frames(45); // until everything has slid into its place
        _hand.untilIdle();
        _hand.frames(30);
    }
    void see(std::string_view text, const char* name) {
        waitFor(text);
        picture(name);
    }
    void tap(std::string_view text) {
        waitFor(text);
        _hand.tap(text);
    }
    // What soon passes is caught in real time, and may be missed.
    void glimpse(std::string_view text, const char* name) {
        for (int frames = 0; !_hand.shows(text); ++frames) {
            if (frames == 1000) return;
            _stage.turn(10);
            _stage.frame();
        }
        picture(name);
    }

private:
    stage::Stage& _stage;
    std::string _pictures;
    stage::testing::Hand _hand{_stage};
};

} // namespace

void visit(stage::Stage& stage, const std::string& pictures) {
    Visitor visitor(stage, pictures);
    visitor.see("強い光の演出があります。", "notice");
    visitor.see("画面をタッチしてください", "title");
    visitor.tap("画面をタッチしてください");
    visitor.see("同意する", "terms");
    visitor.tap("同意する");
    visitor.see("はじめてプレイする", "begin");
    visitor.tap("はじめてプレイする");
    visitor.tap("お任せ");
    visitor.see("お任せ", "name");
    visitor.tap("OK");
    visitor.glimpse("2/", "download");
    visitor.see("チュートリアルを突破しました！", "welcome");
    visitor.tap("OK");
    visitor.see("閉じる", "news");
    visitor.tap("閉じる");
    visitor.see("ホーム", "home");
    stage.leave();
}
