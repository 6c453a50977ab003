// What the union's endpoints share: a refusal shows the server's message, and its button leads on.
//
//     send<GetUnionStatusAPI>(UnionCallbacks{[](const Value& answer) { … }});
#pragma once

#include "client/server/core/APIBase.h"
#include "client/server/core/codes.h"

struct UnionCallbacks {
    APIBase::Callback completeCallback = nullptr; // for 200 and 204 alike
    // When the player has read the refusal. Closing the alert is up to them; without one it closes by itself.
    std::function<void()> errorCallback = nullptr;
    std::function<void()> subscribedCallBack = nullptr; // in its place, when the player is in a union by now
};

// False for a success that has done nothing.
[[nodiscard]] inline bool isDone(const stage::Value& answer) {
    return answer["status"].toInt32() == StatusCode::OK;
}

template <class Base> class UnionAPIBase : public Base {
protected:
    static constexpr bool ABOVE_ALL = true;
    UnionAPIBase(const char* file, stage::Value fields, UnionCallbacks callbacks, bool alertsAboveAll = false)
        : Base({.file = file, .urlVariables = std::move(fields), .completeCallback = callbacks.completeCallback}),
          _callbacks(std::move(callbacks)), _alertsAboveAll(alertsAboveAll) {}

    bool ngStatusProcess() override {
        if (this->status() != StatusCode::INTERNAL_SERVER_ERROR) return false;
        const bool hasJoined = this->errorNo() == ErrorCode::UNION_ALREADY_JOINED && _callbacks.subscribedCallBack;
        return this->showMessage(hasJoined ? _callbacks.subscribedCallBack : _callbacks.errorCallback, _alertsAboveAll);
    }

private:
    UnionCallbacks _callbacks;
    bool _alertsAboveAll;
};

using UnionReadAPIBase = UnionAPIBase<AuthenticateAPIBase>;
using UnionUpdateAPIBase = UnionAPIBase<UpdateRequestAPIBase>;
