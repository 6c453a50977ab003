/*
 * Keeps each receipt in a small file of its own, with the system and the player it belongs to,
 * until it is deleted by its id. `keep` reuses the file of a receipt that is already known, and
 * `executeIncompleteLog` walks through the files that are left, handing each to the caller's
 * `post` and waiting for the answer before the next. File errors are not passed on: a write that
 * fails shows only when `readLog` finds nothing.
 */
#include "client/payment/PayLogManager.h"

#include "client/base/CommonConstant.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "stage/Stage.h"
#include "stage/data/files.h"
#include "stage/data/serial.h"

#include <filesystem>
#include <system_error>

namespace files = stage::files;

FIELDS(PayLog, receipt, osCode, userId)

namespace {

constexpr std::string_view PREFIX = "pay_", SUFFIX = ".log";
constexpr int MOST_RESENDS = 3;

// The server credits whoever posts a receipt. That of a player who has left this device waits for the return.
bool isOwn(const PayLog& log) {
    // A log with user 0 names no owner, so it passes for whoever is here.
    return log.userId == 0 || log.userId == UserStatusData::instance().userId();
}

} // namespace

// Not in the cache: after a timeout the file is the only copy.
PayLogManager::PayLogManager() : _folder(stage::Stage::instance().settings().storageFolder + "/paymentlog") {
    std::error_code ignored;
    std::filesystem::create_directories(_folder, ignored);
    files::removeUnfinished(_folder, files::Below::No);
}

int PayLogManager::getOSCode() {
    return CommonConstant::isAndroid() ? 1 : 0;
}

std::string PayLogManager::createFileID() const {
    // Two receipts in the same instant must not share a file, so the number counts up until it is
    // free: if pay_100 is taken, the next is pay_101.
    for (std::int64_t time = stage::Stage::instance().clock().wall();; ++time) {
        std::string fileId = std::string(PREFIX) + std::to_string(time);
        if (!files::exists(pathOf(fileId))) return fileId;
    }
}

void PayLogManager::writeLog(const std::string& fileId, const PayLog& log) const {
    try {
        files::write(pathOf(fileId), stage::serial::write(log));
    } catch (const std::system_error&) {
        // Who depends on the file reads it back.
    }
}

std::optional<PayLog> PayLogManager::readLog(const std::string& fileId) const {
    try {
        return stage::serial::read<PayLog>(files::read(pathOf(fileId)));
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

void PayLogManager::deleteLog(const std::string& fileId) const {
    try {
        files::remove(pathOf(fileId));
    } catch (const std::system_error&) {
        // It is posted again, and the server knows that it is spent.
    }
}

// Lists what the present player may post. Files that are unreadable, from another system or of
// another player are passed over but stay on the disk.
std::vector<std::string> PayLogManager::getFileIDs(int osCode) const {
    std::vector<std::string> fileIds;
    try {
        for (const files::Entry& entry : files::list(_folder)) {
            if (entry.isFolder || !entry.name.starts_with(PREFIX) || !entry.name.ends_with(SUFFIX)) continue;
            // "pay_100.log" gives "pay_100", the form of id that `createFileID` makes and `pathOf`
            // takes.
            std::string fileId = entry.name.substr(0, entry.name.find('.'));
            const auto log = readLog(fileId);
            if (log && log->osCode == osCode && isOwn(*log)) fileIds.push_back(std::move(fileId));
        }
    } catch (const std::system_error&) {
        // As if there were no folder.
    }
    return fileIds;
}

std::optional<Receipt> PayLogManager::find(const std::string& text) const {
    for (const std::string& fileId : getFileIDs(getOSCode()))
        if (readLog(fileId).value_or(PayLog()).receipt == text) return Receipt{text, fileId};
    return std::nullopt;
}

Receipt PayLogManager::keep(const std::string& text) const {
    // The same receipt can come from an event and again from the store's copy. One file for both
    // means that a single deletion settles it.
    if (const auto known = find(text)) return *known;
    Receipt receipt{text, createFileID()};
    writeLog(receipt.fileId, {text, getOSCode(), UserStatusData::instance().userId()});
    return receipt;
}

void PayLogManager::executeIncompleteLog(Resend resend) {
    // The list is taken once. A file that is added during the walk waits for the next one.
    resendFirst(getFileIDs(getOSCode()), resend, 0);
}

// Posts the first file and goes on from its answer. With three resends allowed, a file that keeps
// timing out is posted four times, with `timeouts` at 0, 1, 2 and 3; then `stuck` is told and the
// walk goes on with 4. From there a timeout costs each file one post and `stuck` stays silent,
// until a success sets the count back to 0.
void PayLogManager::resendFirst(std::vector<std::string> fileIds, const Resend& resend, int timeouts) {
    if (fileIds.empty()) {
        if (resend.completed) resend.completed();
        return;
    }
    const std::vector<std::string> rest(fileIds.begin() + 1, fileIds.end());
    const auto log = readLog(fileIds.front());
    // The file may have been deleted since the list was made.
    if (!log) return resendFirst(rest, resend, timeouts);
    const Receipt receipt{log->receipt, fileIds.front()};
    // The lists and the callbacks are captured by copy, because the answer may come long after
    // this call has returned.
    resend.post(receipt, [=, this](const stage::Value& answer) {
        if (answer["status"].toInt32() == StatusCode::OK) return resendFirst(rest, resend, 0);
        // An answer other than a timeout moves on without resetting the count, since only a
        // success shows that the store responds again.
        if (answer["error_no"].toInt32() != ErrorCode::PAYMENT_STATUS_TIMEOUT || timeouts > MOST_RESENDS)
            return resendFirst(rest, resend, timeouts);
        if (timeouts < MOST_RESENDS) return resendFirst(fileIds, resend, timeouts + 1);
        if (resend.stuck) resend.stuck(receipt);
        resendFirst(rest, resend, timeouts + 1);
    });
}
