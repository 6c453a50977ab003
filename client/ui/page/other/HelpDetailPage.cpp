/*
 * Shows a list of buttons beside a board with the chosen text. createContents fetches the entries
 * whose head equals _helpHead and makes one button for each; pressing one swaps the contents, and
 * show fills the same board anew. The board must exist before show is called, so addBoard comes
 * first.
 */
#include "client/ui/page/other/HelpDetailPage.h"

#include "client/database/model/information.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"

void HelpDetailPage::createContents() {
    addBoard();
    _menuScrollView = put(create<VerticalScrollView>(335, 480), {610, 84});
    const std::vector<MHelpModelData> entries = MHelpModel::find({{"head", _helpHead}});
    for (int row = 0; const MHelpModelData& entry : entries) {
        // The entry is copied into both lambdas, since the list it comes from is gone once
        // createContents returns.
        const auto button = _menu.add(entry.sub_title, SideMenu::Size::Small, [this, entry] {
            swapContents([this, entry] { show(entry); }, {_menuScrollView.get()});
        });
        button->setPosition(12, 12 + 80 * row);
        // row goes up here, after its last use: the buttons stand at 12, 92, 172 and so on.
        _menuScrollView->addContent(button, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, SideMenu::DELAY * row++);
    }
    _menu.choose(0);
    // A head without entries leaves the board blank; front on an empty list would be undefined.
    if (!entries.empty()) show(entries.front());
    setTitleBar(_helpHead);
    PageBase::createContents();
}

void HelpDetailPage::addBoard() {
    constexpr stage::Rect PANEL{36, 82, 498, 342};
    _board = put(stage::make<TitledBoard>(571, 460), {24, 92}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT);
    _board->addChild(stage::make<CommonTextSpaceLScale9BasePanel>(PANEL.width, PANEL.height))
        ->setPosition(PANEL.x, PANEL.y);
    _detailBodyScrollView = _board->addChild(create<VerticalScrollView>(495, PANEL.height));
    _detailBodyScrollView->setPosition(PANEL.x, PANEL.y);
    _detailViewBody =
        TextFieldUtil::createWithHTMLText("", {.autoSize = stage::AutoSize::Vertical,
                                               .width = 475,
                                               .size = TextFieldUtil::TEXT_SIZE_MS,
                                               .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK});
    _detailBodyScrollView->addContent(_detailViewBody)->setPosition(10, 10);
}

void HelpDetailPage::show(const MHelpModelData& entry) {
    _board->setTitle(entry.sub_title);
    _detailViewBody->setText(entry.description);
    // Back to the start, as the entry before may have been scrolled down.
    _detailBodyScrollView->setCurrentPosition(0);
}
