// Codes that bring presents: those of campaigns, from sample/data/codes.tsv, and the ID of the player who has invited.
#include "client/database/data/information.h"
#include "client/utils/ItemType.h"
#include "sample/server/Endpoint.h"
#include "sample/server/people.h"
#include "sample/world/Tables.h"

#include <algorithm>

using stage::Value;

namespace sample {

// Being a Present itself, a line that was found can be handed to addPresent as it is.
struct Code : Present { // a line of codes.tsv
    std::string code;
    int mst_campaign_id = 0;
};
FIELDS(Code, code, mst_campaign_id, item_type, item_id, item_num, title, description)

struct EnteredCodes {
    static constexpr const char* SHELF = "codes";
    std::vector<std::string> codes;
    // Grows together with codes, so the same campaign stands here once for each of its codes that
    // was entered. Counting it gives the number to hold against the limit.
    std::vector<int> campaigns; // one entry for each code
    // The inviter is the ID of the player whose code was entered, 0 while there is none; guests
    // counts those who entered this player's code.
    int inviter = 0, guests = 0;
};
FIELDS(EnteredCodes, codes, campaigns, inviter, guests)

namespace {

constexpr int ANY_CAMPAIGN = 0, INVITATION_ORBS = 5;

// All refusals come before the first change, so a code that is turned down is not used up.
Value setSerialCode(Call& call) {
    // Read at the first call and then kept, so later changes to the table show only after a
    // restart.
    static const std::vector<Code> all = rows<Code>("codes");
    const int campaignId = call.fields.integer("campaign_id");
    std::string text = call.fields["code"];
    // Only a to z are changed, and the table is compared as it stands: a code written there with
    // small letters would never be found.
    for (char& letter : text) // typed in small ones as often as not
        if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
    if (text.empty()) refuse(ErrorCode::ESSENTIAL_ITEM_NOT_INPUT, "コードが入力されていません。");
    const auto code = std::ranges::find(all, text, &Code::code);
    if (code == all.end() || (campaignId != ANY_CAMPAIGN && campaignId != code->mst_campaign_id))
        refuse(ErrorCode::CAMPAIGN_CODE_INVALID, "コードが正しくありません。");
    const auto campaign = call.master.get<MCampaignModelData>(code->mst_campaign_id);
    if (!isBetween(campaign.start_time, campaign.end_time, call.now))
        refuse(ErrorCode::CAMPAIGN_CODE_EXPIRED, "このキャンペーンは、いま開催されていません。");
    EnteredCodes& entered = call.own<EnteredCodes>();
    if (std::ranges::count(entered.codes, text))
        refuse(ErrorCode::CAMPAIGN_CODE_SPENT, "このコードは、もう使用済みです。");
    // With a limit of 2, the first two codes find counts of 0 and 1 and pass, and the third finds
    // 2 and is refused.
    if (std::ranges::count(entered.campaigns, campaign.mst_campaign_id) >= campaign.available_limit)
        refuse(ErrorCode::CAMPAIGN_CODE_LIMIT, "このキャンペーンのプレゼントは、すべて受け取り済みです。");
    entered.codes.push_back(text);
    entered.campaigns.push_back(campaign.mst_campaign_id);
    addPresent(call.player, *code);
    return {};
}

Value setInvitation(Call& call) {
    Player& guest = call.player;
    if (guest.status.invited) refuse(ErrorCode::INVITATION_CODE_INVITED, "招待コードは、すでに入力されています。");
    const auto invitations = call.master.all<MInvitationModelData>();
    const auto invitation = std::ranges::find_if(
        invitations, [&](const MInvitationModelData& it) { return isBetween(it.start_time, it.end_time, call.now); });
    const Player* const found = playerWithCustomerId(call.realm, call.fields["code"]);
    // No invitation running, an unknown ID and one's own ID all get the same answer. The test for
    // null has to stand before the use of found.
    if (invitation == invitations.end() || !found || found->id() == guest.id())
        refuse(ErrorCode::INVITATION_CODE_NOT_FOUND, "招待コードが正しくありません。");
    // The search gives a player that can't be changed, so the same one is fetched again for
    // writing.
    Player& inviter = call.realm.players.change(found->id());
    EnteredCodes& ofInviter = call.realm.of<EnteredCodes>(inviter.id());
    // If A has invited B, B's entry names A as inviter. When A then enters B's code, A is the
    // guest here and is refused.
    if (ofInviter.inviter == guest.id())
        refuse(ErrorCode::INVITATION_CODE_SAME_TIME_INPUT, "おたがいに招待しあうことはできません。");

    const auto thank = [&](Player& player, const char* words) {
        addPresent(player, {ItemType::ORB, 0, INVITATION_ORBS, invitation->name, words});
    };
    guest.status.invited = 1;
    call.own<EnteredCodes>().inviter = inviter.id();
    thank(guest, "ようこそ、ヴェルモラへ！");
    // The count goes on past the limit, and the guest is thanked in any case. With a limit of 3,
    // the third guest still brings the inviter a present, the fourth doesn't.
    if (++ofInviter.guests <= invitation->invitation_limit) thank(inviter, "おさそい、ありがとう。");
    return {};
}

} // namespace

Feature codesFeature() {
    return {.endpoints = {
                {"set_serial_code", Base::Update, {"campaign_id", "code"}, setSerialCode},
                {"set_invitation", Base::Update, {"code"}, setInvitation},
            }};
}

} // namespace sample
