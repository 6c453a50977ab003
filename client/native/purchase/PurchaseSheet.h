// The store's own screen. It belongs to the system rather than the game, and looks so. While it is there it takes all
// touches and the back key; it only says that it is waiting, unless it has a question.
#pragma once

#include "stage/display/Container.h"

#include <functional>

class PurchaseSheet final : public stage::Container {
public:
    PurchaseSheet();

    void ask(const std::string& product, int price, std::function<void(bool buys)> answered); // takes one answer
    void dispose() override;

private:
    void wait();
    void answer(bool buys);
    void fitToScreen();

    std::shared_ptr<stage::Container> _contents;
    std::function<void(bool)> _answered;
    std::function<void()> _gamesBackKey;
};
