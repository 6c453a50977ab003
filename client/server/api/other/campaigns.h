// Redeems codes. What they bring goes into the present box, which the next visit home fetches.
#pragma once

#include "client/server/core/APIBase.h"

class CodeAPIBase : public UpdateRequestAPIBase {
public:
    using ErrorCallback = std::function<void(const std::string& message)>;

protected:
    CodeAPIBase(Request request, ErrorCallback errorCallback);

    void okStatusProcess() override;
    bool tellCaller();

private:
    ErrorCallback _errorCallback;
};

// The campaign id 0 stands for any campaign.
class SetSerialCodeAPI final : public CodeAPIBase {
public:
    SetSerialCodeAPI(int masterCampaignId, const std::string& serialCode, Callback completeCallback = nullptr,
                     ErrorCallback errorCallback = nullptr);

private:
    bool ngStatusProcess() override;
};

class SetInvitationAPI final : public CodeAPIBase {
public:
    explicit SetInvitationAPI(const std::string& invitationCode, Callback completeCallback = nullptr,
                              ErrorCallback errorCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;
};
