// What the chosen command is called, and what it does.
#pragma once

#include "client/database/data/skills.h"
#include "client/ui/widgets/wrappers.h"

class DescriptionPanel final : public SpriteWrapper {
public:
    DescriptionPanel();

    // A skill brings its own description, with its values filled in. The option is a note below.
    void showText(const std::string& title, const std::string& description, const std::string& option = {},
                  const std::optional<MActiveSkillModelData>& activeSkillData = std::nullopt);

private:
    std::shared_ptr<TextFieldWrapper> _titleTextField, _descriptionTextField, _optionTextField;
};
