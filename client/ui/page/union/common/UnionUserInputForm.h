// A union's name, policy and joining limit, as the founding, the settings and the search ask for them. It spans the
// central 960 points.
#pragma once

#include "client/ui/widgets/wrappers.h"

class InputTextDisplayArea;
class SelectPanel;
struct UnionData;

class UnionUserInputForm final : public SpriteWrapper {
public:
    struct Layout {
        double unionNameTitleY, unionNameBgY, policySelectPanelY;
    };
    static constexpr Layout USUAL{126, 150, 218};

    // With `defaultSkip` the selectors never offer "not specified": a union needs its values, a search does not.
    static constexpr bool FOR_UNION = true, FOR_SEARCH = false;
    UnionUserInputForm(const UnionData* unionData, Layout layout, bool defaultSkip);

    [[nodiscard]] const std::string& unionNameText() const;
    void setUnionNameText(std::string_view text);
    [[nodiscard]] const std::string& policySelectedLabel() const;
    [[nodiscard]] const std::string& joiningLimitSelectedLabel() const;

    // A field for 100 characters under its caption, a language key.
    struct LongText {
        const char* name;
        std::string_view caption;
        std::string text;
        double y, height, size;
    };
    std::shared_ptr<InputTextDisplayArea> addLongText(const LongText& field);

    // Before a founding or a change. Without a name it tells the player so and answers false; else it masks the banned
    // words in name and introduction.
    [[nodiscard]] bool check(InputTextDisplayArea& introduction);

private:
    std::shared_ptr<InputTextDisplayArea> _inputTextDisplayArea;
    std::shared_ptr<SelectPanel> _policySelectPanel, _joiningLimit;
};
