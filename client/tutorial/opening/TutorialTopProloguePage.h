// The opening words on a black screen. It takes no input, and leads to the choice of a companion by itself.
#pragma once

#include "client/ui/shell/viewBases.h"

class TutorialTopProloguePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "TutorialTopProloguePage";

protected:
    void createContents() override;

private:
    void displayPhrase(std::size_t phrase);
    void displayPiece(std::size_t phrase, std::size_t piece);

    std::vector<std::string> _phrases;
    std::vector<std::string> _pieces; // of the phrase under way
};
