#include "client/language/LocaleManager.h"

#include "client/core/MainSprite.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/utils/TextUtil.h"
#include "stage/data/DataError.h"

namespace {

std::string unescaped(std::string_view text) {
    return TextUtil::xReplace(TextUtil::xReplace(text, "\\n", "\n"), "\\ ", " ");
}

} // namespace

LocaleManager::~LocaleManager() = default;

void LocaleManager::load(std::function<void()> completeCallback) {
    assetManager_ = stage::make<VantorAssetManager>();
    assetManager_->on<DownloadError>([this](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        MainSprite::instance().offerRetry(event.error, [this] { assetManager_->retryCurrentDownload(); });
    });
    const std::string file = "text/" + locale_ + "/language.txt";
    assetManager_->enqueueWithName(file, locale_);
    assetManager_->loadQueue([this, file, completed = std::move(completeCallback)](double progress) {
        if (progress < 1) return;
        parse();
        if (languageMap_.empty()) {
            LocalFileController::deleteContent(file); // a damaged download would stay in front of the packaged one
            throw stage::DataError("there are no texts in " + file);
        }
        completed();
    });
}

void LocaleManager::setLocale(std::string locale) {
    locale_ = std::move(locale);
    parse();
}

void LocaleManager::parse() {
    languageMap_.clear();
    const stage::BytesPtr file = assetManager_ ? assetManager_->bytes(locale_) : nullptr;
    if (!file) return;
    std::string_view rest(reinterpret_cast<const char*>(file->data()), file->size());
    while (!rest.empty()) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        const std::size_t middle = line.find('=');
        if (line.starts_with('#') || middle == line.npos || middle == 0) continue;
        languageMap_[unescaped(line.substr(0, middle))] = unescaped(line.substr(middle + 1));
    }
}

std::string LocaleManager::getString(std::string_view key, const std::vector<std::string>& parameters) const {
    const auto found = languageMap_.find(key);
    if (found == languageMap_.end()) return "";
    std::string text = found->second;
    for (std::size_t i = 0; i < parameters.size(); ++i)
        text = TextUtil::xReplace(text, "{" + std::to_string(i) + "}", parameters[i]);
    return text;
}

std::string getString(std::string_view key, const std::vector<std::string>& parameters) {
    return LocaleManager::instance().getString(key, parameters);
}
