// Two letters that the outlined bitmap font draws as signs.
#pragma once

struct PictogramText final {
    static constexpr const char* CHARISMA_PICTOGRAM_TEXT = "À";
    static constexpr const char* RARITY_PICTOGRAM_TEXT = "Á";
    PictogramText() = delete;
};
