// The plate above the companion in the middle: its attribute and its name.
#pragma once

#include "client/ui/widgets/wrappers.h"

struct Candidate;

class TutorialCharaAttributeAndName final : public SpriteWrapper {
public:
    explicit TutorialCharaAttributeAndName(const Candidate& unit);
    void changeUnit(const Candidate& unit);

private:
    std::shared_ptr<ImageWrapper> _icon;
    std::shared_ptr<TextFieldWrapper> _nameField;
};
