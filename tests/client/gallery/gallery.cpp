/*
 * Builds screens out of the client's own widgets and ends each test in one or more named pictures.
 * A test mostly hands show a title, a text and a function that fills the page, and put places a
 * widget there and gives it back, so that it can be changed in the same statement. What has to
 * move or be typed comes after show, through hand, which lets frames pass before the picture is
 * taken. The menu goes through PageController and the dialogs through DialogController, as they do
 * not live on a gallery page.
 */
#include "tests/client/gallery/Gallery.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/shell/APIRetryConfirmDialog.h"
#include "client/ui/shell/BadVersionAlertDialog.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/shell/supportMail.h"
#include "client/ui/widgets/CommonWindow.h"
#include "client/ui/widgets/CustomVerticalScrollView.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/PictogramText.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

// The parameter is the width. PrintToStringParamName puts the number itself into the test's name,
// as in Width/Gallery.Buttons/960, so a filter can pick a single width.
INSTANTIATE_TEST_SUITE_P(Width, Gallery, testing::Values(960, 1136), testing::PrintToStringParamName());

TEST_P(Gallery, Buttons) {
    show({"ボタン", "素材にするユニットを選択してください。", [](GalleryPage& page) {
              // Takes what put returns, so a button is made, placed and switched off in one
              // statement. The same kinds of button also stand there enabled, for comparison.
              const auto disabled = [](const auto& button) { button->setEnabled(false); };
              page.put(stage::make<CommonBasePanelB>(656, 320), {152, 92});
              // Put before the buttons, which stand within its area: 152 to 808 across and 92 to
              // 412 down.
              page.put(stage::make<CommonButtonM>("はい"), {192, 132});
              page.put(stage::make<CommonButtonM>("いいえ", true), {396, 132});
              disabled(page.put(stage::make<CommonButtonM>("合成する"), {600, 132}));
              page.put(stage::make<CommonCustomizableButtonM>("決定"), {192, 212});
              disabled(page.put(stage::make<CommonCustomizableButtonM>("決定"), {396, 212}));
              page.put(stage::make<CommonButtonS>("レベル", 120), {600, 218});
              disabled(page.put(stage::make<CommonButtonS>("全選択", 160), {192, 300}));
              page.put(stage::make<CommonBasedButtonS>("ソート", 120), {368, 290});
              // Only this tab is selected; the next one keeps the state it was made with, so both
              // looks are in the picture.
              page.put(stage::make<TabImage>("すべて"), {600, 284})->setSelected(true);
              page.put(stage::make<TabImage>("未受取", 22, 12), {600, 340});
              page.put(stage::make<CommonArrowButton>(), {70, 270});
              // One widget serves both directions, since a scale of -1 flips it. The two arrows
              // are placed evenly: 70 and 890 are both 410 away from 480, the middle of 960.
              const auto right = stage::make<CommonArrowButton>();
              right->setScaleX(-1);
              page.put(right, {890, 270});
              page.put(stage::make<CommonMenuPanelButton>("ユニット一覧"), {16, 420});
              page.put(stage::make<CommonMenuPanelDoubleRowButton>("新しいデータではじめる\n(チュートリアルから)", -6),
                       {488, 420});
          }});
    picture("buttons");
}

TEST_P(Gallery, Panels) {
    show({"パネル", "", [](GalleryPage& page) {
              const auto tinted = [](const auto& panel, int color) { panel->setColor(color); };
              // Wider than the narrow page on purpose of its position: from -8 to 968 it sticks
              // out by 8 on either side of 960.
              page.put(stage::make<CommonBasePanelA>(976, 492), {-8, 66});
              page.put(stage::make<CommonTextSpaceLScale9BasePanel>(300, 150), {40, 116});
              page.put(stage::make<CommonTextSpaceLBasePanel>(300), {40, 280});
              page.put(stage::make<CommonTextSpaceBasePanel>(160), {40, 342});
              page.put(stage::make<CommonInputBasePanel>(300), {40, 388});
              // Set into the input panel of the line before. The panel is 300 wide and begins at
              // 40, the field is 260 wide and begins at 60, which leaves 20 free on both sides.
              // Move the two together.
              page.put(InputTextManager::instance().createTextArea("合言葉", {.width = 260, .height = 40}), {60, 402});
              page.put(stage::make<CaptionBase>(), {40, 466});
              page.put(stage::make<PlateCaptionBoard>("リーダー"), {380, 116});
              page.put(stage::make<PlateCaptionBoard>("メンバー", PlateCaptionBoard::MIRRORED), {380, 180});
              page.put(stage::make<ConnectArrowScale3Image>(160), {400, 264});
              page.put(stage::make<UnionMetalbase>(240), {380, 316});
              // The colour goes to the base alone. The frame that follows has the same size and
              // position, 240 by 113 at (380, 386), so it fits only as long as both lines keep the
              // same numbers.
              tinted(page.put(stage::make<UnionPanelBase>(240, 113), {380, 386}), Color::UNION_TOP_PANEL_BLUE);
              page.put(stage::make<UnionPanelBaseFrame>(240, 113), {380, 386});
              page.put(stage::make<CommonBasePanelB>(270, 380), {660, 112});
          }});
    picture("panels");
}

TEST_P(Gallery, Window) {
    show({"ログインボーナス", "", [](GalleryPage& page) {
              // The body mixes font markup with a line break, and the two labels give the window
              // two buttons. The callback does nothing, because no button is pressed here.
              page.put(stage::make<CommonWindow>(
                           "本日のボーナス",
                           "<font color='RED'>オーブ</font>を1個プレゼント！\n明日もお待ちしています。",
                           std::vector<std::string>{"受け取る", "閉じる"}, [](int) {}),
                       {252, 110});
          }});
    picture("window");
}

TEST_P(Gallery, Texts) {
    // One row of the first column. The name is also the text that is drawn, so a row in the
    // picture tells which decoration it shows.
    struct Style {
        const char* name;
        stage::TextShadow shadow;
        int color;
    };
    using Util = TextFieldUtil;
    // Static, so that the lambda below can use it without capturing anything. Black and brown
    // outlines go with white text, and light ones with brown or dark red, since letters in the
    // tone of their own outline would hardly stand out. A new row should keep to that.
    static constexpr Style STYLES[] = {
        {"ドロップシャドウ黒", Util::DECORATION_TYPE_DROP_SHADOW_BLACK, Color::WHITE},
        {"グロー茶", Util::DECORATION_TYPE_GLOW_BROWN, Color::BROWN},
        {"アウトライン黒", Util::DECORATION_TYPE_OUTLINE_BLACK, Color::WHITE},
        {"アウトライン茶", Util::DECORATION_TYPE_OUTLINE_BROWN, Color::WHITE},
        {"アウトライン淡色", Util::DECORATION_TYPE_OUTLINE_LIGHT, Color::BROWN},
        {"アウトライン白", Util::DECORATION_TYPE_OUTLINE_WHITE, Color::BROWN},
        {"アウトライン黒・太", Util::DECORATION_TYPE_OUTLINE_BLACK_STRONG, Color::WHITE},
        {"アウトライン淡黄・太", Util::DECORATION_TYPE_OUTLINE_LIGHT_YELLOW, Color::DARK_RED},
        {"ガチャのテロップ", Util::DECORATION_TYPE_OUTLINE_GACHA_TELOP, Color::WHITE},
    };
    // Also static for the sake of the lambda. The loop below lays the sizes out from top to bottom
    // in this order.
    static constexpr int SIZES[] = {Util::TEXT_SIZE_XXL, Util::TEXT_SIZE_XL, Util::TEXT_SIZE_L,
                                    Util::TEXT_SIZE_ML,  Util::TEXT_SIZE_M,  Util::TEXT_SIZE_MS,
                                    Util::TEXT_SIZE_S,   Util::TEXT_SIZE_XS, Util::TEXT_SIZE_XXS};
    show({"文字", "", [](GalleryPage& page) {
              page.put(stage::make<CommonBasePanelA>(976, 492), {-8, 66});
              // Nine styles at a distance of 44 begin at 112 and end at 464. A longer table needs
              // a smaller step to stay on the panel, which ends at 558.
              double y = 112;
              for (const Style& style : STYLES) {
                  page.put(Util::create(style.name, {.size = 24, .color = style.color, .decoration = style.shadow}),
                           {40, y});
                  y += 44;
              }
              y = 108;
              for (const int size : SIZES) {
                  // The number drawn is the size itself. Above 40 the sample is shorter, because
                  // the next column begins at x 620, only 290 further right.
                  page.put(Util::create((size > 40 ? "鐘 " : "鐘の音 ") + std::to_string(size),
                                        {.size = static_cast<double>(size), .color = Color::BROWN}),
                           {330, y});
                  // The step grows with the letters: size 20 moves on by 33 and size 40 by 60. A
                  // fixed step would let the large rows overlap or pull the small ones apart.
                  y += size * 1.35 + 6;
              }
              // Every colour name gets a letter of its own, so a name that is not understood shows
              // up at one spot. The second line does the same for sizes given by name.
              const char* const rich =
                  "<font color='RED'>赤</font><font color='ORANGE'>橙</font><font color='YELLOW'>黄</font>"
                  "<font color='GREEN'>緑</font><font color='AQUA'>水</font><font color='BLUE'>青</font>"
                  "<font color='PURPLE'>紫</font><font color='DARK_RED'>赤</font>"
                  "<font color='DARK_ORANGE'>橙</font><font color='DARK_GREEN'>緑</font>"
                  "<font color='DARK_BLUE'>青</font>\n<font size='L'>大</font><font size='S'>小</font>";
              page.put(Util::createWithHTMLText(rich, {.size = 24, .color = Color::BROWN}), {620, 112});
              page.put(Util::createWithHTMLText("飾り文字で\n話しかける", {.size = 32, .color = Color::BROWN}, true),
                       {620, 210});
              // The leading std::string is what makes the plus signs join text, as two plain
              // literals cannot be added. The pictograms are ordinary pieces of that string,
              // between the digits.
              page.put(Util::createWithMinchoOutlinedBitmapFont(std::string("Lv99 ") +
                                                                    PictogramText::RARITY_PICTOGRAM_TEXT + "5 " +
                                                                    PictogramText::CHARISMA_PICTOGRAM_TEXT + "120",
                                                                {.size = 20}),
                       {620, 320});
              // The text is longer than its box of 280 is wide, so it has to wrap. It says itself
              // what to look for: lines fold at the width of the box, and no line begins with a
              // punctuation mark.
              page.put(Util::create("長い文章は箱の幅で折り返します。句読点は行の頭に来ません。",
                                    {.place = stage::Rect{0, 0, 280, 120}, .size = 22, .color = Color::LIGHT_BROWN}),
                       {620, 370});
          }});
    picture("texts");
}

// Makes one entry for the list in the test below. Numbers count from 1, and the row places itself:
// number 1 stands at y 4, number 2 at 100 and number 20 at 1828.
std::shared_ptr<ButtonWrapper> row(int number) {
    auto button = stage::make<TextFieldMountedButton>(
        ButtonStates{.upState = commonTexture("questMenuPanel_usual"),
                     .downState = commonTexture("questMenuPanel_over")},
        ButtonLabel{.label = "第" + std::to_string(number) + "話　霧の港", .bounds = {20, 10, 480, 60}});
    button->setY(4 + 96 * (number - 1));
    return button;
}

TEST_P(Gallery, Lists) {
    // Declared out here because the view is needed again after show, to slide it. That is why this
    // lambda captures by reference.
    std::shared_ptr<HorizontalSlideView> slides;
    show({"リスト", "", [&](GalleryPage& page) {
              page.put(stage::make<CommonBasePanelA>(976, 492), {-8, 66});
              const auto list = page.put(create<VerticalScrollView>(540, 384), {400, 118});
              // Twenty rows with a step of 96 take far more than the 384 that the list is high, so
              // most of them lie outside the view. The value given with the slide-in grows from
              // 0.04 to 0.8, row by row.
              for (int i = 1; i <= 20; ++i)
                  list->addContent(row(i), UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, 0.04 * i);
              HorizontalSlideView::Pages pages;
              for (int i = 0; i < 3; ++i) {
                  // The copy shares the sprite with the entry in pages, so children added through
                  // it belong to the page. All pages are complete before the view is made from
                  // them.
                  const auto slide = pages.emplace_back(stage::make<SpriteWrapper>());
                  slide->addChild(stage::make<CommonTextSpaceLScale9BasePanel>(320, 260));
                  // addChild gives back the child, so the position applies to the text and not to
                  // the slide.
                  slide
                      ->addChild(TextFieldUtil::create("パーティ" + std::to_string(i + 1),
                                                       {.size = 32, .color = Color::BEIGE}))
                      ->setPosition(70, 100);
              }
              slides = page.put(stage::make<HorizontalSlideView>(320, 260, pages), {40, 130});
              // Not tied to the slides beside it, which are three: this bar has a count of two,
              // and its index is set by hand.
              page.put(stage::make<PageControllBar>(2), {200, 420})->setCurrentPageIndex(1);
          }});
    // The view begins to slide once the page is up, and the picture follows three frames later. It
    // therefore depends on how the movement runs, and another number of frames gives another
    // picture.
    slides->slideRight();
    hand.frames(3);
    picture("lists");
}

TEST_P(Gallery, Guide) {
    show({"受付", "", [](GalleryPage& page) {
              // shared() hands out an existing figure instead of making one for this page, unlike
              // the balloon, which is made here and gets its words before it is placed.
              page.put(NavigatorUnit::shared(), {240, 768});
              const auto balloon = stage::make<CharacterBalloon>();
              balloon->setComment("ようこそ！\n今日は<font color='RED'>何をしますか？</font>");
              page.put(balloon, {420, 130});
          }});
    picture("guide");
}

TEST_P(Gallery, People) {
    show({"フレンド", "", [](GalleryPage& page) {
              const auto list = create<VerticalScrollView>(840, 430);
              // Rows are 128 high and 136 apart, which leaves gaps of 8. Six of them reach down to
              // 808, beyond the list's height of 430.
              for (int i = 0; i < 6; ++i) {
                  // Cuts the texture into nine slices around the given rectangle. The corners keep
                  // their size while the rest stretches, so one picture can fill a strip of 816 by
                  // 128.
                  const auto face = [](const char* name) { return Scale9Texture(commonTexture(name), {64, 64, 8, 8}); };
                  const auto person = stage::make<Scale9ButtonBase>(
                      SlicedStates<Scale9Image>{face("baseFriendStrip_9pts_usual"), face("baseFriendStrip_9pts_over")},
                      816, 128);
                  person->setY(136 * i);
                  // Face and texts are children of the button, so their positions count from its
                  // corner and they move along when the list scrolls.
                  person->addChild(commonImage("iconChr_0000"))->setPosition(8, 4);
                  person->addChild(TextFieldUtil::create("ミナ", {.size = 24, .color = Color::BROWN}))
                      ->setPosition(150, 20);
                  person
                      ->addChild(
                          TextFieldUtil::create("最終ログイン：3時間前", {.size = 16, .color = Color::LIGHT_BROWN}))
                      ->setPosition(150, 84);
                  list->addContent(person, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, 0.04 * i);
              }
              // Here the list is filled first and placed afterwards; in the Lists test it is the
              // other way round.
              page.put(list, {60, 90});
          }});
    picture("people");
}

TEST_P(Gallery, Typing) {
    show({"プロフィール", "", [](GalleryPage& page) {
              page.put(stage::make<CommonInputBasePanel>(400), {280, 300});
              page.put(InputTextManager::instance().createTextArea("ミナ", {.width = 360, .height = 40}), {300, 314});
          }});
    // tap finds its target by the text on it, so the name that the field starts with is also the
    // handle. Change both together. The frames in between let the field react before letters
    // arrive.
    hand.tap("ミナ");
    hand.frames(5);
    hand.type("と灯台");
    hand.frames(5);
    picture("typing");
}

TEST_P(Gallery, Waiting) {
    show({});
    LoadingView::instance().show();
    hand.frames(100);
    picture("waiting");
    // instance() is shared by the whole program, so what was shown here is ended here and not left
    // to the next test.
    LoadingView::instance().hide();
}

// The smallest page that can stand on MenuPageBase: it supplies labels and a title and leaves the
// rest to the base class.
class Menu final : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "OtherMenuPage";

protected:
    void initialize() override {
        // The labels are set before the base class initializes, so that it finds them in place.
        _menuButtonLabels = {"プロフィール", "オプション", "ヘルプ", "お問い合わせ", "キャンペーン"};
        MenuPageBase::initialize();
    }
    void createContents() override {
        setTitleBar("メニュー", false);
        MenuPageBase::createContents();
    }
};

TEST_P(Gallery, MenuPage) {
    // The background goes straight onto the main sprite with the lowest priority, so that the page
    // opened next lies above it.
    MainGpuSprite::instance()->addChildAtByPriority(commonImage("tutorialBG"), DisplayPriorityKey::BOTTOM);
    PageController::openAlone<Menu>();
    hand.frames(60);
    picture("menu");
}

TEST_P(Gallery, Dialogs) {
    const auto nothing = [] {};
    // Each entry pairs a picture's name with a function that opens the dialog. Nothing opens while
    // the table is built; the loop calls the functions one by one.
    const std::pair<const char*, std::function<void()>> dialogs[] = {
        {"popup",
         [] {
             DialogController::addDialog<CommonPopupDialog>({.body = "どの道を行きますか？",
                                                             .titleBarLabel = "行き先",
                                                             .buttonLabels = {"山", "海", "森"},
                                                             .callback = [](int) {}});
         }},
        {"confirm",
         [=] {
             DialogController::addDialog<CommonConfirmDialog>(
                 {.body = "ユニット<font color='RED'>3体</font>を売却します。\nよろしいですか？",
                  .title = "売却",
                  .yesCallback = nothing});
         }},
        {"alert", [] { DialogController::addDialog<CommonAlertDialog>({.body = "プレゼントを受け取りました。"}); }},
        {"download",
         [] {
             DialogController::addDialog<CommonDownloadErrorDialog>(
                 {.error = GameError("ファイルのダウンロードに失敗しました。", 1)});
         }},
        {"retry", [=] { DialogController::addDialog<APIRetryConfirmDialog>({.retry = nothing}); }},
        {"version", [] { DialogController::addDialog<BadVersionAlertDialog>(); }},
        {"shortage", [] { DialogController::addDialog<CommonShortageAlertDialog>({.type = 1, .required = 50}); }},
        {"stamina", [] { DialogController::addDialog<CommonShortageAlertDialog>({.type = 4, .required = 35}); }},
        {"box",
         [] {
             // Fills the table with ids 1 to 105 just before the dialog about a full box opens.
             // The entries above run without these units, and the ones below run with them.
             for (int id = 1; id <= 105; ++id) TUserUnitModel::insert({.user_unit_id = id});
             DialogController::addDialog<UnitBoxOverAlertDialog>();
         }},
        {"purchase",
         [] {
             DialogController::addDialog<PurchaseAlertDialog>(
                 {.message = getString("エラーが発生しました。下記ボタンよりお問い合わせ下さい。")});
         }},
        {"support",
         [] {
             DialogController::addDialog<SupportSendConfirmDialog>({"ご意見", "{name}"});
         }},
    };
    // One empty page serves all dialogs. Each is opened, given 30 frames to settle, pictured under
    // a name such as dialog-popup and closed. The second wait lets it go before the next one
    // opens, or two would share a picture.
    show({});
    for (const auto& [name, open] : dialogs) {
        open();
        hand.frames(30);
        picture(std::string("dialog-") + name);
        DialogController::closeDialog(0);
        hand.frames(30);
    }
}

} // namespace

// Stands outside the unnamed namespace but belongs to the same suite, as the fixture is the same.
// Its generated class is visible to the linker, so the name must not be used again elsewhere in
// the program.
TEST_P(Gallery, LongTitle) {
    show({.title = "[逆鐘の掘りすぎた主] モグドン"});
    picture("long-title");
}
