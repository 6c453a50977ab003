/*
 * Checks a unit's icon: its caption for each sort key, the master data it shares with other icons,
 * its picture and taps, and its marks. The fixture inserts one unit type and one unit, and the
 * tests build icons from a single user unit that refers to them. The tests reach into the icon by
 * child index, 0 for the button and 1 for the caption, so the order of those children matters
 * here.
 */
#include "client/database/model/units.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/buttons.h"
#include "tests/support/KitTest.h"

namespace {

class UnitIcons : public KitTest {
protected:
    UnitIcons() {
        MUnitTypeModel::insert({.mst_unit_type_id = 3, .name = "剣士"});
        MUnitModel::insert({.mst_unit_id = 21, .mst_unit_file_id = "hero", .def_rarity = 4, .def_unit_type = 3});
    }
    const TUserUnitModelData unit{
        .user_unit_id = 7, .mst_unit_id = 21, .level = 12, .charisma = 5, .hp = 1200, .speed = 80, .bonus_hp = 35};

    // The caption and its color
    static std::pair<std::string, std::uint32_t> caption(const UnitIcon& icon) {
        const auto& text = dynamic_cast<stage::TextField&>(*icon.childAt(1));
        return {text.text(), text.color()};
    }
};

TEST_F(UnitIcons, SayWhatTheirListIsSortedBy) {
    const auto icon = put(stage::make<UnitIcon>(unit));
    const struct {
        const char *type, *text;
        // One icon runs through all the cases, so a color left over from the case before would
        // show: the yellow of the rarity has to turn white again for the next key. The hp caption
        // adds the bonus, 1200 + 35 = 1235. An unknown key falls back to the rarity, but in white.
        std::uint32_t color;
    } cases[] = {{"hp", "1235", 0xFFFFFF},
                 {"speed", "80", 0xFFFFFF},
                 {"charisma", "À5", 0x30F0FF},
                 {"level", "Lv 12", 0xFFFFFF},
                 {"def_rarity", "Á4", 0xFFFF30},
                 {"unknown", "Á4", 0xFFFFFF},
                 {"def_unit_type", "剣士", 0xFFFFFF},
                 {"created", "", 0xFFFFFF}};
    for (const auto& it : cases) {
        icon->setBottomLabelType(it.type);
        EXPECT_EQ(caption(*icon), std::pair(std::string(it.text), it.color)) << it.type;
    }
}

TEST_F(UnitIcons, ShareWhatTheyReadUntilOneOfThemGoes) {
    const auto first = stage::make<UnitIcon>(unit), second = stage::make<UnitIcon>(unit);
    EXPECT_EQ(first->masterUnitData, second->masterUnitData);
    MUnitModel::update({}, {{"def_rarity", 5}});
    // The table already says 5, yet a new icon still gets the row that was read before.
    EXPECT_EQ(stage::make<UnitIcon>(unit)->masterUnitData->def_rarity, 4);
    first->dispose();
    // Disposing one icon drops the shared row, so the next icon reads afresh. An icon that is
    // still alive keeps the old row it holds.
    EXPECT_EQ(stage::make<UnitIcon>(unit)->masterUnitData->def_rarity, 5);
    EXPECT_EQ(second->masterUnitData->def_rarity, 4);
}

TEST_F(UnitIcons, GetTheirPictureWhenItHasCome) {
    write("unit/hero_thumb.atf", stage::pack::writePng(color(128, 128)));
    const auto icon = put(stage::make<UnitIcon>(unit));
    const auto& button = dynamic_cast<ButtonWrapper&>(*icon->childAt(0));
    // Taken before any frame has run, so it is the placeholder to compare against.
    const stage::TexturePtr empty = button.upTexture();
    hand.until([&] { return button.upTexture() != empty; }, "the picture");
    EXPECT_EQ(button.downTexture(), button.upTexture());

    int taps = 0;
    icon->on<stage::Triggered>([&] { ++taps; });
    // The color only marks the icon; the tap below must still come through.
    icon->setUnselectableColor();
    hand.tap({60, 60});
    EXPECT_EQ(taps, 1) << "what it means is up to the holder";
    EXPECT_TRUE(icon->unselectableColorFlag());
}

TEST_F(UnitIcons, AreMarkedAndPicked) {
    // The second icon stands for no unit: it shows its label instead of a caption and hides its
    // favorite mark.
    const auto icon = stage::make<UnitIcon>(unit), none = stage::make<UnitIcon>(TUserUnitModelData(), "外す");
    const auto mark = stage::make<QuadWrapper>(10, 10), hidden = stage::make<QuadWrapper>(10, 10);
    icon->setFavoriteImage(mark);
    none->setFavoriteImage(hidden);
    icon->setPosition(200, 100);
    none->setPosition(200, 100);
    icon->setFavoriteImagePosition();
    none->setFavoriteImagePosition();
    // The mark is placed relative to the icon: 200 + 91 and 100 + 23.
    EXPECT_EQ(mark->x(), 291);
    EXPECT_EQ(mark->y(), 123);
    EXPECT_EQ(hidden->alpha(), 0);
    EXPECT_FALSE(none->childAt(1)->visible());
    put(none);
    EXPECT_TRUE(hand.shows("外す"));

    // -1 means that the icon is not picked.
    EXPECT_EQ(icon->selectingIndex(), -1);
    icon->displaySelectingImage(3);
    EXPECT_EQ(icon->selectingIndex(), 3);
    icon->hideSelectingImage();
    EXPECT_EQ(icon->selectingIndex(), -1);
}

} // namespace
