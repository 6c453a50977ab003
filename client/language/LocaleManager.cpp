#include "client/language/LocaleManager.h"

#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/utils/TextUtil.h"
#include "stage/data/DataError.h"

#include <fmt/format.h>

namespace {

std::string unescaped(std::string_view text) {
    return TextUtil::xReplace(TextUtil::xReplace(text, "\\n", "\n"), "\\ ", " ");
}

} // namespace

LocaleManager::~LocaleManager() = default;

void LocaleManager::load(std::function<void()> completeCallback, RetryQuestion question) {
    _assetManager = stage::make<VantorAssetManager>();
    _assetManager->on<DownloadError>([this, ask = std::move(question)](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        ask(event.error, [this] { _assetManager->retryCurrentDownload(); });
    });
    const std::string file = "text/" + _locale + "/language.txt";
    _assetManager->enqueueWithName(file, _locale);
    _assetManager->loadQueue([this, file, completed = std::move(completeCallback)](double progress) {
        if (progress < 1) return;
        parse();
        if (_languageMap.empty()) {
            LocalFileController::deleteContent(file); // else the damaged download would hide the packaged file
            throw stage::DataError("there are no texts in " + file);
        }
        completed();
    });
}

void LocaleManager::setLocale(std::string locale) {
    _locale = std::move(locale);
    parse();
}

void LocaleManager::parse() {
    _languageMap.clear();
    const stage::BytesPtr file = _assetManager ? _assetManager->bytes(_locale) : nullptr;
    if (!file) return;
    std::string_view rest(reinterpret_cast<const char*>(file->data()), file->size());
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        const std::size_t middle = line.find('=');
        if (line.starts_with('#') || middle == line.npos || middle == 0) continue;
        _languageMap[unescaped(line.substr(0, middle))] = unescaped(line.substr(middle + 1));
    }
}

std::string LocaleManager::getString(std::string_view key, const std::vector<std::string>& parameters) const {
    const auto found = _languageMap.find(key);
    if (found == _languageMap.end()) {
        if (!_languageMap.empty()) // before that, nothing has a text
            ErrorLogger::logError(GameError(fmt::format("there is no text for \"{}\"", key), 0));
        return "";
    }
    std::string text = found->second;
    for (std::size_t i = 0; i < parameters.size(); ++i)
        text = TextUtil::xReplace(text, "{" + std::to_string(i) + "}", parameters[i]);
    return text;
}

std::string getString(std::string_view key, const std::vector<std::string>& parameters) {
    return LocaleManager::instance().getString(key, parameters);
}
