// One text of the player's card, to be changed. Banned words are masked before it is sent.
#pragma once

#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;

class ProfileEditDialog : public PopupDialogBase {
public:
    struct Parameter {
        Callback callback; // when the status holds the new text, or there was nothing to change
    };

protected:
    struct Kind;
    static const Kind NAME_KIND, COMMENT_KIND;
    ProfileEditDialog(const Parameter& parameter, const Kind& kind) : _callback(parameter.callback), _kind(kind) {}

    void createContents() override;

private:
    void submit();

    Callback _callback;
    const Kind& _kind;
    std::shared_ptr<InputTextDisplayArea> _textArea;
};

struct PlayerNameEditDialog final : ProfileEditDialog {
    explicit PlayerNameEditDialog(const std::shared_ptr<Parameter>& parameter)
        : ProfileEditDialog(*parameter, NAME_KIND) {}
};

struct PlayerCommentEditDialog final : ProfileEditDialog {
    explicit PlayerCommentEditDialog(const std::shared_ptr<Parameter>& parameter)
        : ProfileEditDialog(*parameter, COMMENT_KIND) {}
};
