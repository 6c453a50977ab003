/*
 * Builds a column of buttons, each of which opens a link outside the game, next to a picture with
 * the explanation and the player's own ID. The links are put together when the page is built, from
 * the settings, the translated texts and that ID. The picture is queued in loadAssets(), and
 * createContents() relies on its being loaded by then.
 */
#include "client/ui/page/friend/FriendInvitePage.h"

#include "client/base/ApplicationConfig.h"
#include "client/base/CommonConstant.h"
#include "client/base/Settings.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/friend/OwnIdButton.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "stage/http/requests.h"
#include "stage/system/System.h"

namespace {

const OpensByName<FriendInvitePage> byName;

constexpr const char* DESCRIPTION = "inviteDescription0001";
// Each row sits 120 lower and starts 0.04 later than the one before: the third is at 370 with a
// delay of 0.08.
constexpr double TOP = 130, PITCH = 120, DELAY = 0.04;

struct Invitation {
    std::string_view label;
    std::string link;
};

std::vector<Invitation> invitations() {
    using stage::http::percentEncoded;
    const std::string& id = UserStatusData::instance().userCustomerId();
    // For the web the finished text is encoded as a whole, because it is the value of one query
    // parameter and a space or an ampersand in it would break the link.
    std::vector<Invitation> all{
        {"ウェブで招待",
         Settings::instance().sharePage + "/share?text=" + percentEncoded(getString("ウェブで招待文言", id))},
        {"メールで招待", getString("メールで招待文言", percentEncoded(id))}, // the text is a whole link, and encoded
    };
    // Added last, so that its absence on Android leaves no gap between the rows.
    if (!CommonConstant::isAndroid()) all.push_back({"レビューで招待", ApplicationConfig::instance().storeURLIOs});
    return all;
}

} // namespace

void FriendInvitePage::loadAssets() {
    _assetManager->enqueue(std::string("ui/page/friendPage/") + DESCRIPTION + ".png");
    PageBase::loadAssets();
}

void FriendInvitePage::createContents() {
    setTitleBar(getString("フレンド招待"));
    for (int row = 0; const Invitation& invitation : invitations()) {
        // The handler keeps its own copy of the link, since the list is gone once the loop ends.
        put(stage::make<CommonMenuPanelButton>(getString(invitation.label)), {480, TOP + PITCH * row},
            UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, DELAY * row)
            ->on<stage::Triggered>([link = invitation.link] { stage::System::openLink(link); });
        ++row;
    }
    put(stage::make<CommonTextSpaceBasePanel>(136), {586, 68}); // light letters would be lost against the sky
    put(TextFieldUtil::create(getString("あなたのID"),
                              {.size = TextFieldUtil::TEXT_SIZE_MS,
                               .color = Color::BEIGE,
                               .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}),
        {600, 70});
    put(stage::make<OwnIdButton>(), {710, 60});
    // The texture is asked for by its bare name, without the folder and the ending it was queued
    // with.
    put(stage::make<ImageWrapper>(_assetManager->getTexture(DESCRIPTION)), {40, TOP});
    PageBase::createContents();
}
