// Says that a file could not be downloaded, and offers to try again.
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
