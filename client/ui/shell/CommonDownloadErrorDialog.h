// Says that something could not be downloaded without which the game cannot go on, and offers to try again, or the way
// to the title.
#pragma once

#include "client/error/GameError.h"
#include "client/ui/shell/CommonPopupDialog.h"

class CommonDownloadErrorDialog final : public CommonPopupDialog {
public:
    struct Parameter {
        GameError error;
        std::function<void(int index)> callback;
    };
    explicit CommonDownloadErrorDialog(const std::shared_ptr<Parameter>& parameter);

    // Where the line breaks, many downloads fail: the player is asked once, and the answer lets all of them try
    // again.
    static void ask(const GameError& error, std::function<void()> retry);
};
