// The small parts that the union's pages are put together from.
#pragma once

#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"

class VerticalScrollView;
struct TUserUnitModelData;

// One line of plain text, in the middle of the height of its place, and narrowed where it is too long for it.
[[nodiscard]] std::shared_ptr<TextFieldWrapper> unionLine(std::string_view text, stage::Rect place, double size,
                                                          int color = Color::BROWN,
                                                          stage::HAlign hAlign = stage::HAlign::Left,
                                                          std::optional<stage::TextShadow> decoration = std::nullopt);

using UnionTitleFrame = CommonPanel<Scale3Image, "union_titlebar_3pt", 48, 8>;
using UnionGrayFrame = CommonPanel<Scale3Image, "union_bodySpace", 48, 8>;

// A UnionTitleFrame with its plain text.
[[nodiscard]] std::shared_ptr<SpriteWrapper> unionTitle(std::string_view title, double width);
// A caption, by its language key, over a panel of this height with a player's text.
[[nodiscard]] std::shared_ptr<SpriteWrapper> unionTextBlock(std::string_view caption, const std::string& text,
                                                            double height = 85, double size = 16);
// Another player's leader with its level, rarity and charisma. A long touch opens it.
[[nodiscard]] std::shared_ptr<SpriteWrapper> unionLeaderBlock(const TUserUnitModelData& unit);

// A caption, by its language key, and to its right a value in a band of this width.
class UnionTagFrame final : public SpriteWrapper {
public:
    static constexpr double CAPTION_WIDTH = 96, HEIGHT = 32;
    explicit UnionTagFrame(std::string_view tagLabel, std::string_view frameLabel = "", double width = NAN,
                           double height = NAN);
};

// For the top row of a page. The label is a language key; the button's tap arrives here.
class UnionTopButton final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 236;
    explicit UnionTopButton(std::string_view label);
};

class UnionMenuPanelButton : public ButtonWrapper {
public:
    explicit UnionMenuPanelButton(double scaleX = 1, double scaleY = 1);
};

// The label is shown as it stands; the button's tap arrives here.
class UnionMenuPanel : public SpriteWrapper {
public:
    static constexpr double MENU_SCALE_Y = 0.8, MENU_PITCH = 95;
    explicit UnionMenuPanel(const std::string& label, double scaleX = 1, double scaleY = 1, double fontSize = 24);

    [[nodiscard]] const std::string& label() const { return _label->text(); }

private:
    std::shared_ptr<TextFieldWrapper> _label;
};

struct UnionMenuEntry {
    std::string label;
    std::function<void()> action;
};
// The left board of the two top pages, and their menu.
[[nodiscard]] std::shared_ptr<SpriteWrapper> unionTopBoard(std::string_view heading);
[[nodiscard]] std::shared_ptr<VerticalScrollView> unionMenu(const std::vector<UnionMenuEntry>& entries, double height);
// As the next row of a list: each slides in a moment after the one above.
void addSlidingRow(VerticalScrollView& list, const std::shared_ptr<stage::DisplayObject>& row, stage::Point first,
                   double pitch);
