// Keeps each receipt that the server has not settled in a file of its own, and sends those files again. No failure of
// the disk is told: the store's copy stands in for a file that could not be written.
#pragma once

#include "client/base/Run.h"

#include <optional>
#include <string>
#include <vector>

namespace stage {
class Value;
}

struct PayLog {
    std::string receipt;
    int osCode = 0, userId = 0; // who has paid; 0: whoever is here
};

struct Receipt {
    std::string text, fileId;
};

class PayLogManager final : public Singleton<PayLogManager> {
public:
    [[nodiscard]] static int getOSCode();
    [[nodiscard]] std::string createFileID() const; // of no file that is there
    void writeLog(const std::string& fileId, const PayLog& log) const;
    [[nodiscard]] std::optional<PayLog> readLog(const std::string& fileId) const; // none: missing or damaged
    void deleteLog(const std::string& fileId) const;
    [[nodiscard]] std::vector<std::string> getFileIDs(int osCode) const;

    // With the file that it has already, or else a new one.
    [[nodiscard]] Receipt keep(const std::string& text) const;

    struct Resend {
        // Posts a receipt. The file of one that is accepted or invalid is gone when the answer is told.
        std::function<void(const Receipt&, std::function<void(const stage::Value& answer)>)> post;
        std::function<void(const std::string& receipt)> stuck; // the server has timed out on it again and again
        std::function<void()> completed;                       // only when every file has been settled
    };
    void executeIncompleteLog(Resend resend);

private:
    friend Singleton;
    PayLogManager();
    [[nodiscard]] std::string pathOf(const std::string& fileId) const { return _folder + "/" + fileId + ".log"; }
    void resendFirst(std::vector<std::string> fileIds, const Resend& resend, int timeouts);

    std::string _folder;
};
