#include "app/visit.h"

#include "client/core/MainSprite.h"
#include "stage/testing/Hand.h"

#include <cstdio>
#include <stdexcept>

namespace {

class Visitor final {
public:
    Visitor(stage::Stage& stage, std::string pictures) : stage_(stage), pictures_(std::move(pictures)) {}

    void picture(const std::string& name) {
        const std::string file = pictures_ + "/" + name + ".png";
        hand_.savePicture(file);
        std::printf("%s\n", file.c_str());
    }
    void waitFor(std::string_view text) {
        hand_.until([&] { return hand_.shows(text) || MainSprite::instance().isNoticeShown(); }, text);
        if (!hand_.shows(text)) throw std::runtime_error("The game could not begin.");
        hand_.frames(45); // until everything has slid into its place
        hand_.untilIdle();
        hand_.frames(30);
    }
    void see(std::string_view text, const char* name) {
        waitFor(text);
        picture(name);
    }
    void tap(std::string_view text) {
        waitFor(text);
        hand_.tap(text);
    }
    // What soon passes is caught in real time, and may be missed.
    void glimpse(std::string_view text, const char* name) {
        for (int frames = 0; !hand_.shows(text); ++frames) {
            if (frames == 1000) return;
            stage_.turn(10);
            stage_.frame();
        }
        picture(name);
    }

private:
    stage::Stage& stage_;
    std::string pictures_;
    stage::testing::Hand hand_{stage_};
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
