// One unit of the player as a square picture with a caption. What a touch means is up to its holder, who hears
// stage::Triggered, LongTouched and raw touches. A unit with the id 0 is none: an empty place.
//
//     const auto icon = stage::make<UnitIcon>(unit);
//     icon->setBottomLabelType("level");
#pragma once

#include "client/database/data/player.h"
#include "client/ui/widgets/wrappers.h"

#include <optional>

class ButtonWrapper;
struct MUnitModelData;

// The frame round a picked icon, with its place in the order of picking.
class SelectingCursor final : public SpriteWrapper {
public:
    SelectingCursor();

    [[nodiscard]] int selectingUnitCount() const { return _selectingUnitCount; }
    void setSelectingUnitCount(int value);

private:
    std::shared_ptr<TextFieldWrapper> _text;
    int _selectingUnitCount = 0;
};

class UnitIcon final : public SpriteWrapper {
public:
    static constexpr int UNIT_ICON_WIDTH = 120, UNIT_ICON_HEIHGT = 120;

    // Blank for 0 and for a unit that the master table lacks. Read once for all the icons that live together.
    [[nodiscard]] static std::shared_ptr<const MUnitModelData> masterUnit(int mstUnitId);

    // Its name is "unit-" and the unit's `user_unit_id`.
    explicit UnitIcon(TUserUnitModelData userUnitData, const std::string& zeroIdLabel = "");
    void dispose() override;

    [[nodiscard]] const TUserUnitModelData& userUnitData() const { return _userUnitData; }
    const std::shared_ptr<const MUnitModelData> masterUnitData; // shared by all icons of the unit

    // The order of the unit lists whose value the caption shows: "hp", "level", "def_rarity" and so on.
    [[nodiscard]] const std::string& bottomLabelType() const { return _bottomLabelType; }
    void setBottomLabelType(const std::string& value);
    void showLevel(int level); // in place of the record's own, which stays as it is

    // For the holder to read; touches go on.
    [[nodiscard]] bool unselectableColorFlag() const { return _unselectableColorFlag; }
    void setUnselectableColor() { setSelectable(false); }
    void setSelectableColor() { setSelectable(true); }

    void displaySelectingImage(int selectIndex);
    void hideSelectingImage();
    [[nodiscard]] int selectingIndex() const; // -1 while it is not picked

    // Marks for members of a party and for protected units. They stand beside the icon in its parent and belong to the
    // holder, who has them placed again whenever the icon has moved.
    using Mark = std::shared_ptr<stage::DisplayObject>;
    [[nodiscard]] const Mark& getPartyTextImage() const { return _partyTextImage; }
    void setPartyTextImage(Mark image);
    void setPartyTextImagePosition() const;
    [[nodiscard]] const Mark& getFavoriteImage() const { return _favoriteImage; }
    void setFavoriteImage(Mark image);
    void setFavoriteImagePosition() const;

private:
    void setSelectable(bool value);
    void place(const Mark& mark, double x, double y) const;

    const TUserUnitModelData _userUnitData;
    std::shared_ptr<ImageWrapper> _unitIconImage; // not shown itself: it tells when its picture has come
    std::shared_ptr<ButtonWrapper> _innerButton;
    std::shared_ptr<TextFieldWrapper> _bottomLabelTextField;
    std::shared_ptr<SelectingCursor> _selectingImage; // none before the first picking
    Mark _partyTextImage, _favoriteImage;
    std::string _bottomLabelType;
    bool _unselectableColorFlag = false;
};

// A unit that the player does not have.
class IrregularUnitIcon final : public SpriteWrapper {
public:
    explicit IrregularUnitIcon(int mstUnitId);

    void displayCharismaBottomText(int charisma);
    void setGrayScaleColor();

private:
    std::shared_ptr<ImageWrapper> _image;
    std::shared_ptr<TextFieldWrapper> _bottomLabelTextField;
};
