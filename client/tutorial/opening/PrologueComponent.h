// One piece of the opening words: a letter that slides, or a phrase that fades in. It begins at once, and stays.
#pragma once

#include "client/ui/widgets/wrappers.h"

class PrologueComponent final : public SpriteWrapper {
public:
    enum Type { TYPE_MOVE = 1, TYPE_ALPHA = 2 };

    PrologueComponent(const std::string& message, int size, double seconds, Type type, stage::Point moving,
                      std::function<void()> completeFunction = nullptr);
};
