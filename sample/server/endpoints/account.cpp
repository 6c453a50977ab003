// Sessions, moving to another device, and what the client reports of its own errors.
#include "sample/server/GameServer.h"
#include "sample/server/people.h"
#include "sample/server/secrets.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

constexpr const char* APP_VERSION = "1002.001";
constexpr int MIGRATION_SECONDS = 600;

// Looks at the records as they are and takes only the match through `change`, so the pointer may
// be written through. Null when nobody matches.
template <class Matches> Player* findPlayer(Realm& realm, Matches matches) {
    for (const auto& [id, player] : realm.players)
        if (matches(*player)) return &realm.players.change(id);
    return nullptr;
}

// On this number the client forgets the player, and can begin anew or take an account over.
[[noreturn]] void refuseLogin(std::string message) {
    throw Refusal{StatusCode::UNAUTHORIZED, ErrorCode::DATA_MIGRATION_TOKEN_TIMEOUT, std::move(message), {}};
}

// The record holds a digest that also takes in the unique id, so the login sent is digested the
// same way before the two are compared.
Player& member(Call& call) {
    const std::string &uniqueId = call.fields["unique_id"], &login = call.fields["sha1_id"];
    Player* const player = findPlayer(call.realm, [&](const Player& it) { return it.unique_id == uniqueId; });
    if (!player || uniqueId.empty())
        refuseLogin("データが見つかりません。はじめからお楽しみください。"); // the state file is gone
    if (digest(login, uniqueId) != player->sha1_id) refuseLogin("このデータは、別の端末で使われています。");
    return *player;
}

// Only the digest of the token is on record. The last second still counts: one made at 1000 runs
// to 1600 and is refused from 1601 on.
Player& migrated(Call& call) {
    const std::string token = digest(call.fields["migration_token"], "");
    Player* const player = findPlayer(call.realm, [&](const Player& it) { return it.migration_token == token; });
    if (!player || player->migration_until < call.now)
        refuseLogin("引き継ぎの有効期限が切れました。もう一度お試しください。");
    return *player;
}

Value start(Call& call) {
    enum { Member, New, Migration };
    const std::int64_t flag = call.fields.number("init_flg"), device = call.fields.number("device_type");
    // Checked first, so an outdated client is told of its version instead of being noted for
    // fields that do not fit.
    if (call.fields["app_version"] != APP_VERSION) throw Refusal{.status = StatusCode::BAD_VERSION};
    // Each credential must be there exactly when its flag needs it. With init_flg=2 a
    // migration_token is required, and a unique_id beside it is refused.
    if (flag < Member || flag > Migration || device < 1 || device > 2 || call.fields["device_info"].empty() ||
        call.fields["os_version"].empty() || call.fields.has("unique_id") != (flag == Member) ||
        call.fields.has("sha1_id") != (flag == Member) || call.fields.has("migration_token") != (flag == Migration))
        complain("the fields do not fit together");

    Player& player = flag == Member ? member(call)
                     : flag == New  ? addPlayer(call.realm, call.master, call.now)
                                    : migrated(call);
    // The player is known only now, and the session is opened after this, so a suspended one gets
    // none.
    if (player.suspended)
        throw Refusal{.status = StatusCode::FORBIDDEN, .message = "このアカウントは停止されています。"};
    const Session& session = call.server.open(player.id());
    Value data{{"session_id", session.id}, {"token", session.token}};
    // A member keeps the login it came with; new and migrated clients are given one here.
    if (flag != Member) {
        data.set("unique_id", player.unique_id);
        data.set("sha1_id", renewLogin(player));
        data.set("app_id", "1");
    }
    return data;
}

Value putUserMailPass(Call& call) {
    const std::string &mail = call.fields["mail"], &password = call.fields["pass"];
    const std::size_t at = mail.find('@');
    // Exactly one @, with something on both sides, and at most 270 bytes.
    if (at == 0 || at == mail.npos || at + 1 == mail.size() || mail.find('@', at + 1) != mail.npos || mail.size() > 270)
        refuse(ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_VALIDATION_INVALID, "メールアドレスの形式が不正です。");
    // `isalnum` must not be given a negative char, and the bytes of Japanese text would be
    // negative where char is signed.
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) != 0; };
    if (password.size() < 6 || password.size() > 16 || !std::ranges::all_of(password, isPlain))
        refuse(ErrorCode::DATA_MIGRATION_PASSWORD_VALIDATION_INVALID,
               "パスワードは、半角英数字6～16文字で入力してください。");
    // The player's own record is skipped, so the same mail can be kept with a new password.
    for (const auto& [id, other] : call.realm.players)
        if (id != call.player.id() && other->mail == mail)
            refuse(ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_ALREADY, "このメールアドレスは、すでに使われています。");
    call.player.mail = mail;
    // The unique id goes into the digest, so `execDataMigration` has to pass the same one to
    // compare.
    call.player.password = digest(password, call.player.unique_id);
    return {};
}

Value execDataMigration(Call& call) {
    const std::string &mail = call.fields["mail"], &password = call.fields["pass"];
    Player* const player = findPlayer(call.realm, [&](const Player& it) { return it.mail == mail; });
    if (!player || mail.empty() || digest(password, player->unique_id) != player->password)
        refuse(ErrorCode::DATA_MIGRATION_NOT_FOUND, "メールアドレスまたはパスワードが違います。");
    const std::string token = randomId();
    // The client gets the token itself, the record only its digest, which `migrated` looks for.
    player->migration_token = digest(token, "");
    player->migration_until = call.now + MIGRATION_SECONDS;
    return {{"migration_token", token}};
}

Value sendClientError(Call& call) {
    call.server.clientErrors.push_back(call.fields["data"]);
    return {};
}

} // namespace

// `put_user_mail_pass` alone works on `call.player`; the others are open and find a player
// themselves or need none. A name with ? may be left out.
Feature accountFeature() {
    return {.endpoints = {
                {"start",
                 Base::Open,
                 {"app_version", "init_flg", "unique_id?", "sha1_id?", "migration_token?", "device_type", "device_info",
                  "os_version", "device_token"},
                 start},
                {"exec_data_migration", Base::Open, {"mail", "pass"}, execDataMigration},
                {"send_client_error",
                 Base::Open,
                 {"data", "unique_id?", "user_info?", "device_info?", "os_version", "app_version"},
                 sendClientError},
                {"put_user_mail_pass", Base::Update, {"mail", "pass"}, putUserMailPass},
            }};
}

} // namespace sample
