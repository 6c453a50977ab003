// The two ways to a list of unions: searching for them, and waiting for their invitations.
#pragma once

#include "client/server/data/UnionData.h"
#include "client/ui/shell/viewBases.h"

class UnionSearchPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionSearchPage";

protected:
    void createContents() override;
};

// Tells the masters which policy the player wishes for.
class UnionInvitationRequest final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionInvitationRequest";

protected:
    void createContents() override;
};

// Unions to join or to apply to, in the server's order.
class UnionListPageBase : public PageBase {
public:
    struct Parameter {
        std::vector<UnionData> unions;
    };

protected:
    UnionListPageBase(std::shared_ptr<Parameter> parameter, const char* title)
        : _parameter(std::move(parameter)), _title(title) {}
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
    const char* _title;
};

class UnionSearchResultPage final : public UnionListPageBase {
public:
    static constexpr std::string_view NAME = "UnionSearchResultPage";
    explicit UnionSearchResultPage(std::shared_ptr<Parameter> parameter)
        : UnionListPageBase(std::move(parameter), "ユニオン検索結果") {}
};

class InvitationUnionList final : public UnionListPageBase {
public:
    static constexpr std::string_view NAME = "InvitationUnionList";
    explicit InvitationUnionList(std::shared_ptr<Parameter> parameter)
        : UnionListPageBase(std::move(parameter), "勧誘ユニオン一覧") {}
};
