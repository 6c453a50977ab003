/*
 * Builds a dimmed page with one centred message and a title bar, both texts looked up from the
 * language keys in its parameter.
 */
#include "client/ui/page/union/common/UnionCommonErrorPage.h"

#include "client/language/getString.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

void UnionCommonErrorPage::createContents() {
    addAnimated(pageDimming());
    put(TextFieldUtil::create(getString(_parameter->message),
                              {.place = stage::Rect{0, 0, 400, 100}, // the longest message fits one line
                               .hAlign = stage::HAlign::Center,
                               .vAlign = stage::VAlign::Center,
                               .size = TextFieldUtil::TEXT_SIZE_ML,
                               .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}),
        {500, 260});
    // The keys are resolved only when the contents are created, so the constructor needs no
    // language data.
    setTitleBar(getString(_parameter->title));
    PageBase::createContents();
}
