// The union's four lists of players. They go one way: ask, send, tell, and on to the union's home page; a list never
// changes its own rows.
#pragma once

#include "client/database/data/friends.h"
#include "client/ui/shell/viewBases.h"

#include <vector>

class SelectPanel;
class VerticalScrollView;

class UnionPlayerListPageBase : public PageBase {
public:
    using Member = TUnionMemberModelData;
    struct Parameter {
        std::vector<Member> members; // as the server lists them
        int leaderUserId = -1;       // for the list of members
    };

protected:
    UnionPlayerListPageBase(const Parameter& parameter, const char* title);

    void createContents() override;
    [[nodiscard]] virtual std::shared_ptr<SpriteWrapper> rowOf(const Member& member) = 0; // none: not listed
    void showRows(double top, double pitch); // in place of those that were there

    std::vector<Member> _userDataList;

private:
    const char* _title;
    std::shared_ptr<VerticalScrollView> _scrollView;
};

// In the server's order.
class UnionMemberPage final : public UnionPlayerListPageBase {
public:
    static constexpr std::string_view NAME = "UnionMemberPage";
    explicit UnionMemberPage(const std::shared_ptr<Parameter>& parameter);

private:
    std::shared_ptr<SpriteWrapper> rowOf(const Member& member) override;

    int _leaderUserId;
};

// The other members, those who have played last first.
class UnionMasterChangePage final : public UnionPlayerListPageBase {
public:
    static constexpr std::string_view NAME = "UnionMasterChangePage";
    explicit UnionMasterChangePage(const std::shared_ptr<Parameter>& parameter);

private:
    std::shared_ptr<SpriteWrapper> rowOf(const Member& member) override;
};

// Those who have applied, the lowest rank first.
class UnionJoiningApplicantPage final : public UnionPlayerListPageBase {
public:
    static constexpr std::string_view NAME = "UnionJoiningApplicantPage";
    explicit UnionJoiningApplicantPage(const std::shared_ptr<Parameter>& parameter);

private:
    std::shared_ptr<SpriteWrapper> rowOf(const Member& member) override;
};

// Those who wish to be invited, filtered by the policy that they wish for.
class UnionMemberInvitationPage final : public UnionPlayerListPageBase {
public:
    static constexpr std::string_view NAME = "UnionMemberInvitationPage";
    explicit UnionMemberInvitationPage(const std::shared_ptr<Parameter>& parameter);

private:
    void createContents() override;
    std::shared_ptr<SpriteWrapper> rowOf(const Member& member) override;

    std::shared_ptr<SelectPanel> _selectPanel;
};
