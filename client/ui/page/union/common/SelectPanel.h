// Shows one label of a list, and the next with each press of its button.
#pragma once

#include "client/ui/widgets/wrappers.h"

#include <span>

class SelectPanel : public SpriteWrapper {
public:
    static constexpr double WIDTH = 352;
    using Labels = std::span<const std::string_view>; // shown as they stand

    // Title and button label are language keys. With `defaultSkip` the first label is passed over. An index outside the
    // list stands for the first real choice.
    SelectPanel(std::string_view title, Labels selectLabel, int index = 0, bool defaultSkip = false,
                std::string_view buttonLabel = "選択")
        : SelectPanel(title, selectLabel, index, defaultSkip, buttonLabel, Look{WIDTH, 20}) {}

    [[nodiscard]] const std::string& selectedLabel() const { return _selectedLabelTF->text(); }

protected:
    struct Look {
        double width, textSize;
    };
    SelectPanel(std::string_view title, Labels selectLabel, int index, bool defaultSkip, std::string_view buttonLabel,
                Look look);
    virtual void buttonHandler();

private:
    Labels _selectLabel;
    std::size_t _currentIndex;
    bool _defaultSkip;
    std::shared_ptr<TextFieldWrapper> _selectedLabelTF;
};

// The narrow one over the players who wish to be invited: everybody, or those of one policy.
class UnionPolicyFilterSelectPanel final : public SelectPanel {
public:
    explicit UnionPolicyFilterSelectPanel(std::function<void()> buttonCallBack);

private:
    void buttonHandler() override;

    std::function<void()> _buttonCallBack;
};
