// The game with its real pictures, at a page that shows whatever a test puts there.
#pragma once

#include "client/base/ViewPort.h"
#include "client/database/model/information.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "tests/support/GameTest.h"

// Runs a test's own function while the page is being built, so that whatever it adds belongs to
// the page from the start.
class GalleryPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "OtherPage";
    struct Parameter {
        std::string title, information;
        // May be empty; the page then has just its background and bars.
        std::function<void(GalleryPage& page)> fill;
    };
    explicit GalleryPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override {
        // Added first, so that it lies behind everything else. It starts at the left edge of the
        // visible area, which need not be at 0.
        addChild(commonImage("tutorialBG"))->setX(ViewPort::instance().stageViewPort().x);
        if (!_parameter->title.empty()) setTitleBar(_parameter->title);
        if (!_parameter->information.empty()) setInformationBar(_parameter->information);
        if (_parameter->fill) _parameter->fill(*this);
        PageBase::createContents();
    }

private:
    std::shared_ptr<Parameter> _parameter;
};

// The parameter is the width of the screen, so one test can be seen at several widths.
class Gallery : public GameTest, public testing::WithParamInterface<int> {
protected:
    Gallery() : GameTest(seen(GetParam())) {
        // Brings in the pictures before the game starts, since the header and footer made at the
        // end of this constructor need them.
        for (const char* const part : {"ui/common", "tutorial/bg", "scenario/character_00001.skel"}) bring(part);
        start();
        // The user's 42,260 experience lies between these two ranks: 2,260 of the 3,500 points
        // from 40,000 to 43,500.
        MRankModel::insert({.mst_rank_id = 1, .rank = 27, .required_exp = 40'000});
        MRankModel::insert({.mst_rank_id = 2, .rank = 28, .required_exp = 43'500});
        // A fixed clock keeps pictures the same from run to run. The stamina timestamp below is
        // 100 seconds earlier.
        DateUtil::setCurrentTime(1'700'000'000);
        UserStatusData::instance().parseData({{"user_id", 7},
                                              {"name", "ミナ"},
                                              {"user_customer_id", "1234567890"},
                                              {"rank", 27},
                                              {"exp", 42'260},
                                              {"stamina", 31},
                                              {"max_stamina", 58},
                                              {"stamina_timestamp", 1'699'999'900},
                                              {"union_cp", 120},
                                              {"gold", 1'234'567},
                                              {"orb", 12},
                                              {"gift_orb", 30},
                                              {"max_unit", 100}});
        UnionStatusData::instance().setStatus(UnionStatusData::STATUS_MEMBER);
        // Comes after the data above, which is what the header has to show.
        MainGpuSprite::instance()->setHeaderAndFooter();
    }

    // Copying throws if the part has not been built. Bringing the same part twice is fine, as
    // existing files are overwritten.
    void bring(const std::string& part) const { // a file or folder of the real content
        const std::filesystem::path from = std::filesystem::path(SOURCE_FOLDER) / "build/content" / part;
        const std::filesystem::path to = std::filesystem::path(contents) / part;
        std::filesystem::create_directories(to.parent_path());
        std::filesystem::copy(
            from, to, std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    }
    // Lets the page settle in three steps: frames for it to open, a wait for files requested
    // meanwhile, and more frames for what those files bring in.
    void show(GalleryPage::Parameter parameter) {
        PageController::openAlone<GalleryPage>(std::move(parameter));
        hand.frames(60);
        hand.untilIdle(); // the guide has files of her own
        hand.frames(10);
    }
    // A flaw fails the test without stopping it, so the picture is still saved and can be looked
    // at. The name "fighters" at width 1136 gives kit-fighters-1136.png.
    void picture(const std::string& name, const std::vector<stage::testing::Hand::Meant>& meant = {}) {
        for (const std::string& flaw : hand.flaws(meant)) ADD_FAILURE() << name << ": " << flaw;
        hand.savePicture(SOURCE_FOLDER "/build/pictures/kit-" + name + "-" + std::to_string(GetParam()) + ".png");
    }

private:
    // Static because it is called for the base class's constructor, when this object does not
    // exist yet.
    static stage::Settings seen(int width) {
        stage::Settings settings;
        settings.width = width;
        return settings;
    }
};
