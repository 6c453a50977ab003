/*
 * Fills three sheets once and shows one at a time, so the controls keep their state when the tab
 * changes. addTab makes a sheet, has it filled by one of the free functions, and adds its tab;
 * pressing that swaps the contents and calls show. Sheets and tabs are looked up by the MenuType
 * value, so the tabs must be added in the order of the enum. Volumes go straight to GameSound,
 * while a push setting waits for the server.
 */
#include "client/ui/page/other/OptionPage.h"

#include "client/database/model/player.h"
#include "client/filesystem/GameSound.h"
#include "client/language/getString.h"
#include "client/server/api/other/settings.h"
#include "client/ui/page/other/migrationDialogs.h"
#include "client/ui/page/other/optionControls.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

namespace {

const OpensByName<OptionPage> byName;

constexpr double BOARD_WIDTH = 571, BOARD_HEIGHT = 460;

void addSliders(SpriteWrapper& sheet) {
    const auto add = [&](const char* label, GameSound::Kind kind, double y) {
        const auto slider = sheet.addChild(stage::make<SoundVolumeSettingSlider>(
            label, commonTexture("sound_slider_base"), commonTexture("slider_button")));
        slider->setPosition(108, y);
        slider->setCurrentPositionRatio(GameSound::volume(kind));
        // Attached after the start position is set, so that setting it writes no volume back. The
        // slider is captured as a plain pointer: it holds this handler itself, and a shared
        // pointer in there would keep it alive for good.
        slider->on<SoundVolumeSettingSlider::Change>(
            [it = slider.get(), kind] { GameSound::setVolume(kind, it->currentPositionRatio()); });
    };
    add("BGM", GameSound::BGM, 96);
    add("SE", GameSound::SE, 208);
    add("VOICE", GameSound::VOICE, 320);
}

void addRegistration(SpriteWrapper& sheet) {
    sheet.addChild(TextFieldUtil::createWithHTMLText(getString("アカウント登録設定文言"),
                                                     boardText({24, 84, BOARD_WIDTH - 48, 250})));
    const auto start = sheet.addChild(stage::make<CommonButtonM>(getString("開始")));
    start->setPosition(202, 352);
    start->on<stage::Triggered>([] { DialogController::addDialog<DataMigrationInfoSetDialog>(); });
}

void addSwitches(SpriteWrapper& sheet) {
    const std::vector<int> ignored = ChangePushNotificationAPI::ignoredTypes();
    const auto add = [&](std::string_view label, int type, double y) {
        const auto button = sheet.addChild(stage::make<PushNotificationButton>(getString(label)));
        button->setPosition(124, y);
        // The list names what is switched off: with only the event type in it, the event button is
        // unselected and the union button selected.
        button->setSelected(std::ranges::count(ignored, type) == 0);
        button->on<stage::Triggered>([it = button.get(), type] {
            const bool receives = !it->isSelected();
            // The button changes when the answer arrives, not at the press, so until then it shows
            // the old state. It may be gone by that time, hence whileAlive.
            send<ChangePushNotificationAPI>(type, receives ? 1 : 0, it->whileAlive([it, receives](const stage::Value&) {
                it->setSelected(receives);
            }));
        });
    };
    add("ゲリライベント開始前", TUserBasicModel::PUSH_NOTIFICATION_TYPE_EVENT, 160);
    add("ユニオンバトル開始前", TUserBasicModel::PUSH_NOTIFICATION_TYPE_UNION, 272);
}

} // namespace

void OptionPage::createContents() {
    _board = put(stage::make<TitledBoard>(BOARD_WIDTH, BOARD_HEIGHT), {24, 92},
                 UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT);
    addTab(MENU_TYPE_SOUND_SETTING, "サウンド設定", addSliders);
    addTab(MENU_TYPE_DATA_BACKUP, "アカウント登録", addRegistration);
    addTab(MENU_TYPE_PUSH_NOTIFICATION_SETTING, "プッシュ通知", addSwitches);
    _tabs.choose(MENU_TYPE_SOUND_SETTING);
    show(MENU_TYPE_SOUND_SETTING);
    setTitleBar(getString("設定"));
    PageBase::createContents();
}

void OptionPage::addTab(MenuType menuType, std::string_view label, void (*fill)(SpriteWrapper&)) {
    fill(*_sheets.emplace_back(_board->addChild(stage::make<SpriteWrapper>())));
    const auto tab = _tabs.add(getString(label), SideMenu::Size::Small, [this, menuType] {
        // Gathered at the press, because the tabs added later are not there yet when this lambda
        // is made.
        std::vector<const stage::DisplayObject*> tabs;
        for (const SideMenu::Entry& entry : _tabs.entries()) tabs.push_back(entry.get());
        for (const auto& sheet : _sheets) sheet->setTouchable(false); // what is on its way out does nothing more
        swapContents([this, menuType] { show(menuType); }, tabs);
    });
    // Row 0 stands at 96, row 1 at 176 and row 2 at 256.
    const double row = menuType;
    put(tab, {622, 96 + 80 * row}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, SideMenu::DELAY * row);
}

void OptionPage::show(MenuType menuType) {
    _board->setTitle(_tabs.entries()[menuType]->label());
    for (const auto& sheet : _sheets) sheet->setVisible(sheet == _sheets[menuType]);
    // Undoes what the press on a tab switched off, for this sheet alone.
    _sheets[menuType]->setTouchable(true);
}
