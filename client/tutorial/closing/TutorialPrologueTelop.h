// The closing words: blocks of three lines, typed letter by letter to a voice. A touch anywhere takes a finished block
// away; after the last it calls back. Whoever shows it also disposes it.
#pragma once

#include "client/ui/scenario/ScenarioStyle.h"
#include "client/ui/shell/UIContainerBase.h"

#include <deque>

class TutorialPrologueTelop final : public UIContainerBase {
public:
    TutorialPrologueTelop(stage::Point start, Callback callBackFunc) // x on the central 960 points
        : _start(start), _callBackFunc(std::move(callBackFunc)) {}

private:
    struct Letter {
        std::string text;
        stage::Point place;
    };

    void loadAssets() override;
    void createContents() override;
    void displayBlock();
    void displayLetter();

    stage::Point _start;
    Callback _callBackFunc;
    ScenarioRows _blocks;
    std::size_t _nextBlock = 0;
    std::deque<Letter> _letters; // of the block, still to be typed
    std::shared_ptr<SpriteWrapper> _text;
    std::shared_ptr<QuadWrapper> _touchArea;
};
