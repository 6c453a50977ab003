// Looks for another player by their ID.
#pragma once

#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;

// Of its two buttons only the one that searches is heard outside.
class FriendSearchWindow final : public SpriteWrapper {
public:
    static constexpr stage::Point INPUT{32, 229}; // where its owner lays the typed text

    FriendSearchWindow();
};

class FriendSearchPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "FriendSearchPage";

protected:
    void loadAssets() override;
    void createContents() override;

private:
    void addCharacter();
    void speak();
    void search();

    std::shared_ptr<InputTextDisplayArea> _idArea;
};
