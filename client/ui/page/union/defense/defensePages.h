// The union's defense: what the player lends to it, the party that guards the union, and the master's editor.
#pragma once

#include "client/ui/shell/viewBases.h"

class UnionDefenseDeckPanel;

class UnionDefenseDeckPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseDeckPage";

private:
    void createContents() override;
    void creationCompleteHandler() override; // fetches the party

    std::shared_ptr<UnionDefenseDeckPanel> _deckPanel;
};

class UnionDefenseDeckEditPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionDefenseDeckEditPage";

private:
    void createContents() override;
};
