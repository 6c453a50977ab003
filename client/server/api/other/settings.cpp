/*
 * Sends changes of the account and, once they are accepted, brings the local copy into line. The
 * new value comes from a different place each time: profile texts from the answer, the push
 * settings from the stored list and the sent type and value, the mail address from the request.
 */
#include "client/server/api/other/settings.h"

#include "client/database/model/player.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"

#include <fmt/format.h>

#include <sstream>

using stage::Value;

namespace {

// An empty text is still sent, as "", while none leaves its key out. The later steps tell the two
// apart by asking whether the sent field is none.
Value profileFields(const std::optional<std::string>& comment, const std::optional<std::string>& name) {
    Value fields;
    if (comment) fields.set("comment", *comment);
    if (name) fields.set("name", *name);
    return fields;
}

} // namespace

ChangeProfileAPI::ChangeProfileAPI(const std::optional<std::string>& comment, const std::optional<std::string>& name,
                                   Callback completeCallback)
    : UpdateRequestAPIBase({.file = "chg_profile",
                            .urlVariables = profileFields(comment, name),
                            .completeCallback = std::move(completeCallback)}) {}

// A message may come back empty, and an emptied one need not come back at all.
bool ChangeProfileAPI::isUsable() const {
    // A comment is missed only if it had text: after "Hi" was sent, an answer without "comment" is
    // unusable; after "" it will do.
    const bool lacksComment = !sent("comment").text().empty() && data()["comment"].isNone();
    // A name that was sent must come back, because okStatusProcess stores the name of the answer
    // and not the one sent.
    return !lacksComment && (sent("name").isNone() || brings({"name"}));
}

void ChangeProfileAPI::okStatusProcess() {
    // The test looks at what was sent, so that an emptied comment is stored even if the answer
    // leaves it out.
    if (!sent("comment").isNone()) UserStatusData::instance().setComment(data()["comment"].toText());
    if (!sent("name").isNone()) UserStatusData::instance().setName(data()["name"].toText());
}

bool ChangeProfileAPI::ngStatusProcess() {
    return (errorNo() == ErrorCode::NG_WORD_INPUT || errorNo() == ErrorCode::ESSENTIAL_ITEM_NOT_INPUT) && showMessage();
}

ChangePushNotificationAPI::ChangePushNotificationAPI(int type, int value, Callback completeCallback)
    : UpdateRequestAPIBase({.file = "chg_push_notification",
                            .urlVariables = {{"type", type}, {"value", value}},
                            .completeCallback = std::move(completeCallback)}) {}

// Splits a list such as "3,5" into 3 and 5. Empty pieces are skipped, since they would otherwise
// be read as a type. Without a player row a default record is read instead.
std::vector<int> ChangePushNotificationAPI::ignoredTypes() {
    std::vector<int> types;
    std::istringstream list(TUserBasicModel::findone().value_or(TUserBasicModelData()).ignore_push_notification_flgs);
    for (std::string entry; std::getline(list, entry, ',');)
        if (!entry.empty()) types.push_back(Value(entry).toInt32());
    return types;
}

void ChangePushNotificationAPI::okStatusProcess() {
    const int type = sent("type").toInt32(), value = sent("value").toInt32();
    std::vector<int> types = ignoredTypes();
    // The column lists the types that are switched off, so 0 appends and 1 removes. From "3,5",
    // type 7 with 0 makes "3,5,7", and type 3 with 1 makes "5".
    if (value == 0) types.push_back(type);
    // The search has to follow the push_back, which may move the elements and make an earlier
    // iterator invalid.
    if (const auto listed = std::ranges::find(types, type); value == 1 && listed != types.end()) types.erase(listed);
    // When the last type is removed, an empty text is written, which ignoredTypes reads back as no
    // types.
    TUserBasicModel::update({}, {{"ignore_push_notification_flgs", fmt::format("{}", fmt::join(types, ","))}});
}

PutUserMailPassAPI::PutUserMailPassAPI(const std::string& mailAddress, const std::string& password,
                                       Callback completeCallback, std::function<void()> errorCallback)
    : UpdateRequestAPIBase({.file = "put_user_mail_pass",
                            .urlVariables = {{"mail", mailAddress}, {"pass", password}},
                            .completeCallback = std::move(completeCallback)}),
      _errorCallback(std::move(errorCallback)) {}

void PutUserMailPassAPI::okStatusProcess() {
    TUserBasicModel::update({}, {{"mail", sent("mail")}});
}

bool PutUserMailPassAPI::ngStatusProcess() {
    switch (errorNo()) {
    case ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_VALIDATION_INVALID:
    case ErrorCode::DATA_MIGRATION_PASSWORD_VALIDATION_INVALID:
    case ErrorCode::DATA_MIGRATION_MAIL_ADDRESS_ALREADY:
        if (_errorCallback) _errorCallback();
        return showMessage();
    default:
        return false;
    }
}
