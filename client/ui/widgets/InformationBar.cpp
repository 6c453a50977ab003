/*
 * Lays a single text field over a rail 960 points wide.
 */
#include "client/ui/widgets/InformationBar.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

InformationBar::InformationBar() {
    addChild(stage::make<CommonPanel<Scale3Image, "infoBar_3pts", 48, 8>>(960));
    // The box stays 888 by 36 whatever the text, because a format with a place turns automatic
    // sizing off unless it asks for squeezing.
    _text = addChild(TextFieldUtil::create("", {.place = stage::Rect{46, -3, 888, 36},
                                                .vAlign = stage::VAlign::Center,
                                                .size = TextFieldUtil::TEXT_SIZE_MS,
                                                .color = Color::BEIGE,
                                                .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
}
