// The line above the footer of the union's pages, with the newest post. It comes and goes with UnionChatBar; ask
// `exists` before `instance`, which makes one.
#pragma once

#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "client/ui/shell/UIContainerBase.h"

class UnionChatPanel final : public UIContainerBase, public IBBSDataUpdateObserver, public Singleton<UnionChatPanel> {
public:
    void onBBSDataUpdate(BBSTabDataManager& tabDataManager) override;
    void slideOut(); // and is disposed. From now on `instance` is another one
    void dispose() override;

private:
    friend Singleton;
    UnionChatPanel() = default;
    void initialize() override;

    std::shared_ptr<TextFieldWrapper> _message;
    stage::Listener _viewPortListener;
};
