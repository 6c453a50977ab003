/*
 * Looks up a player by ID and opens a page with the one found, or shows a notice. The window draws
 * the form and its button, while the page owns the text field above it and sends the request. A
 * character beside the form speaks a random line when tapped; its pack and voices are queued in
 * loadAssets(), before createContents() builds it.
 */
#include "client/ui/page/friend/FriendSearchPage.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/friend/friends.h"
#include "client/ui/page/friend/OwnIdButton.h"
#include "client/ui/page/friend/cardPages.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/ScenarioUnitHeadsHighData.h"
#include "client/ui/shell/notice.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ArrayUtil.h"
#include "client/utils/SkeletalUtil.h"

namespace {

const OpensByName<FriendSearchPage> byName;

constexpr const char *CHARACTER = "character_00004", *VOICES = "unit_0070_0070_04_";
// Also the origin for the input field, which is not a child of the window; moving the window here
// moves both.
constexpr stage::Point WINDOW{472, 116};

void showResult(const stage::Value& answer) {
    // An answer without a player is a normal result and ends in a notice, not in an error.
    const auto player = SearchFriendAPI::playerIn(answer);
    if (!player) return showNotice(getString("入力されたIDのユーザーは見つかりませんでした。"));
    PageController::addPage<FriendSearchResultPage>({*player});
}

} // namespace

FriendSearchWindow::FriendSearchWindow() {
    // The labels differ only in place, alignment and colour; the rest of their format is shared
    // here.
    const auto format = [](stage::Rect place, stage::HAlign hAlign, int color) -> TextFormat {
        return {.place = place,
                .hAlign = hAlign,
                .vAlign = stage::VAlign::Center,
                .size = TextFieldUtil::TEXT_SIZE_M,
                .color = color,
                .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN};
    };
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(472, 408));
    addChild(
        TextFieldUtil::create(getString("あなたのID"), format({40, 44, 150, 50}, stage::HAlign::Right, Color::BROWN)));
    addChild(stage::make<OwnIdButton>())->setPosition(206, 46);
    addChild(TextFieldUtil::createWithHTMLText(getString("友達のIDで検索してフレンド登録しよう！"),
                                               format({24, 116, 424, 88}, stage::HAlign::Center, Color::LIGHT_BROWN)));
    addChild(stage::make<CommonInputBasePanel>(424))->setPosition(24, 216);
    // No handler is set here: the page listens for the trigger on the window as a whole.
    addChild(stage::make<CommonButtonM>(getString("検索する")))->setPosition(152, 304);
}

void FriendSearchPage::loadAssets() {
    // Gives names such as unit_0070_0070_04_1.mp3. The numbers have gaps, so they are listed one
    // by one.
    for (const int number : {1, 3, 4, 5, 9})
        _assetManager->enqueue(std::string("sound/voice/") + VOICES + std::to_string(number) + ".mp3");
    packs().enqueue(ResourceType::SCENARIO_UNIT, CHARACTER);
    PageBase::loadAssets();
}

void FriendSearchPage::createContents() {
    // The character goes in first and so stays behind the window and the field.
    addCharacter();
    put(stage::make<FriendSearchWindow>(), WINDOW, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT)
        ->on<stage::Triggered>([this] { search(); });
    // The window's place plus the offset within it puts the field on the input panel. It slides in
    // with the same animation, so that the two do not drift apart. Only digits are accepted, nine
    // at most.
    _idArea =
        put(InputTextManager::instance().createTextArea(
                "", {.width = 408, .height = 38, .maxChars = 9, .restrict = "0-9", .vAlign = stage::VAlign::Center}),
            {WINDOW.x + FriendSearchWindow::INPUT.x, WINDOW.y + FriendSearchWindow::INPUT.y},
            UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    setTitleBar(getString("フレンド検索"));
    PageBase::createContents();
}

void FriendSearchPage::addCharacter() {
    const std::shared_ptr<stage::Armature> armature = packs().buildArmature(CHARACTER);
    // The character is an ornament: if its armature cannot be built, the search works without it.
    if (!armature) return;
    SkeletalUtil::setHeadsHighData(*armature, ScenarioUnitHeadsHighData::headsHighData(4));
    const auto character = stage::make<SkeletalAnimation>(armature);
    character->setScale(0.7);
    character->setTouchable(true);
    character->on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
        // Reacts to the end of a touch alone, or one tap would speak several times.
        if (event.touch.phase == stage::Phase::Ended) speak();
    });
    put(character, {240, 640}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT);
    SkeletalUtil::gotoAndPlayAll(armature, "wait");
}

void FriendSearchPage::speak() {
    // Stops the running line first, so that quick taps do not make voices overlap.
    _assetManager->stopAllSEAndVoice();
    // Asks for the loaded sounds by their common prefix instead of repeating the numbers. The list
    // is a local copy, from which randomPop() may take an element.
    std::vector<std::string> voices = _assetManager->soundNames(VOICES);
    if (!voices.empty()) _assetManager->playVoice(ArrayUtil::randomPop(voices));
}

void FriendSearchPage::search() {
    // An empty field is answered here, without a request.
    if (_idArea->text().empty()) return showNotice(getString("有効なIDが入力されていません。"));
    // Both callbacks are tied to the page's life, so a late answer does not open a result after
    // the player has left. The second one gets a message and shows it as it is.
    send<SearchFriendAPI>(_idArea->text(), whileAlive(showResult),
                          whileAlive([](const std::string& message) { showNotice(message); }));
}
