// The steps of the tutorial, as the server and the stored row number them.
#pragma once

// Gives each tutorial step a fixed number, running from 1 to 43 in the order of declaration,
// without gaps or duplicates. Because these numbers are also held outside the program, a step put
// in the middle would shift the later ones, and a stored number would then mean another step.
// Within a group the number in the name counts from 1, while the value goes on from the group
// before. The deleted constructor leaves the struct as a mere scope for constants.
struct TutorialConstant final {
    static constexpr int TUTORIAL_ID_USER_NAME_INPUT_1 = 1;
    static constexpr int TUTORIAL_ID_USER_NAME_INPUT_2 = 2;
    static constexpr int TUTORIAL_TOP_PROLOGUE = 3;
    // The group's values are the number in the name plus 3, so CHARA_SELECT_3 is 6.
    static constexpr int TUTORIAL_ID_CHARA_SELECT_1 = 4;
    static constexpr int TUTORIAL_ID_CHARA_SELECT_2 = 5;
    static constexpr int TUTORIAL_ID_CHARA_SELECT_3 = 6;
    // Here it is plus 6: BATTLE_FIRST_11 is 17, and the next group starts at 18.
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_1 = 7;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_2 = 8;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_3 = 9;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_4 = 10;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_5 = 11;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_6 = 12;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_7 = 13;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_8 = 14;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_9 = 15;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_10 = 16;
    static constexpr int TUTORIAL_ID_BATTLE_FIRST_11 = 17;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_1 = 18;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_2 = 19;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_3 = 20;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_4 = 21;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_5 = 22;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_6 = 23;
    static constexpr int TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_7 = 24;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_1 = 25;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_2 = 26;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_3 = 27;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_4 = 28;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_5 = 29;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_6 = 30;
    static constexpr int TUTORIAL_ID_BATTLE_DECK_EDIT_7 = 31;
    // Plus 31: BATTLE_SECOND_9 is 40, directly before the second group of prologue steps.
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_1 = 32;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_2 = 33;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_3 = 34;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_4 = 35;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_5 = 36;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_6 = 37;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_7 = 38;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_8 = 39;
    static constexpr int TUTORIAL_ID_BATTLE_SECOND_9 = 40;
    static constexpr int TUTORIAL_ID_PROLOGUE_1 = 41;
    static constexpr int TUTORIAL_ID_PROLOGUE_2 = 42;
    // The highest value; a step added behind it would end that.
    static constexpr int TUTORIAL_ID_FINISH = 43;
    TutorialConstant() = delete;
};
