// The language table: a file with a key, "=" and a text in each line. One that comes with the contents replaces the
// packaged one from the next start on.
#pragma once

#include "client/base/Run.h"
#include "client/filesystem/RetryQuestion.h"
#include "client/language/getString.h"

#include <functional>
#include <map>
#include <memory>

class VantorAssetManager;

class LocaleManager final : public Singleton<LocaleManager> {
public:
    ~LocaleManager();

    void load(std::function<void()> completeCallback, RetryQuestion question);
    [[nodiscard]] const std::string& locale() const { return _locale; } // the folder of its files below "text/"
    void setLocale(std::string locale);
    [[nodiscard]] std::string getString(std::string_view key, const std::vector<std::string>& parameters = {}) const;

private:
    friend Singleton;
    LocaleManager() = default;
    void parse();

    std::string _locale = "ja_JP";
    std::map<std::string, std::string, std::less<>> _languageMap;
    std::shared_ptr<VantorAssetManager> _assetManager;
};
