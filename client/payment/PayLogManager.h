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
    [[nodiscard]] std::optional<Receipt> find(const std::string& text) const;

    struct Resend {
        // Posts a receipt and always tells how that went. The file of one that has been settled is gone by then.
        std::function<void(const Receipt&, std::function<void(const stage::Value& answer)>)> post;
        // The store has kept the server waiting four times in a row. Called at most once.
        std::function<void(const Receipt&)> stuck;
        std::function<void()> completed;
    };
    // Every file gets its turn. One that the server does not settle stays for the next time and holds up no other.
    void executeIncompleteLog(Resend resend);

private:
    friend Singleton;
    PayLogManager();
    [[nodiscard]] std::string pathOf(const std::string& fileId) const { return _folder + "/" + fileId + ".log"; }
    void resendFirst(std::vector<std::string> fileIds, const Resend& resend, int timeouts);

    std::string _folder;
};
