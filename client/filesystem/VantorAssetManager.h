// What every page and dialog loads its files with. A file is taken from the downloaded contents, else from those
// packaged with the game, else it is downloaded first.
//
//     _assetManager->enqueue("sound/se/commandSE_2.mp3");
//     _assetManager->loadQueue([this](double loaded) { if (loaded == 1) begin(); });
//
// Where a download fails and another try may help, the player is asked for it, and the load waits. What no try can mend
// must not shut a page for good: it is logged and left out, its picture stays empty and its sound silent, until it is
// next asked for. An owner with an answer of its own listens for the failure.
#pragma once

#include "client/error/GameError.h"
#include "client/filesystem/GameSound.h"
#include "client/filesystem/RetryQuestion.h"
#include "stage/assets/AssetManager.h"

class ContentsDownloader;

// Where somebody listens for it, the download waits until they retry or skip it.
struct DownloadError : stage::Event {
    explicit DownloadError(GameError it) : error(std::move(it)) {} // NOLINT(bugprone-throw-keyword-missing)
    GameError error;
};

class VantorAssetManager : public stage::AssetManager {
public:
    // Until there is one, nobody is asked.
    static void setQuestion(RetryQuestion question);

    VantorAssetManager() = default;
    ~VantorAssetManager() override;

    // As the base's, but silent while files are being downloaded. Files that are queued meanwhile wait for the
    // next call; one that comes while it loads or downloads does nothing.
    bool loadQueue(Progress onProgress) override;
    [[nodiscard]] bool isDownloading() const { return _downloader != nullptr; }
    void retryCurrentDownload(); // asks for the failed file again
    void skipCurrentDownload();  // goes on without it

    [[nodiscard]] stage::TexturePtr getTexture(std::string_view name) const { return texture(name); }
    [[nodiscard]] bool getHasQueueByName(std::string_view name) const; // queued and not yet being loaded

    void playBGM(const std::string& name) { GameSound::playBGM(name, sound(name)); }
    void stopBGM() { GameSound::stopBGM(); }
    void restartBGM() { GameSound::restartBGM(); }
    GameSound::Channel playSE(std::string_view name) { return GameSound::play(GameSound::SE, sound(name)); }
    GameSound::Channel playVoice(std::string_view name) { return GameSound::play(GameSound::VOICE, sound(name)); }
    void stopAllSEAndVoice() { GameSound::stopAllSEAndVoice(); }

    void dispose() override;

protected:
    // A damaged download goes, so that the file is fetched anew when it is next asked for.
    void passOver(const Entry& entry, const std::string& error) override;

private:
    void loadDownloaded();
    void failed(const GameError& error);
    void askForRetry(const GameError& error);
    void leaveOut(const GameError& error);

    Progress _onProgress;                            // of the load that waits for a download
    bool _hasTriedAgain = false;                     // unasked, since this download began or the player had it go on
    bool _isLineWell = false;                        // so it is the file's own fault if it fails now
    bool _hasLeftOut = false;                        // in this download, after the player's own try
    std::shared_ptr<ContentsDownloader> _downloader; // until all is there, also while it waits after a failure
    std::vector<Entry> _downloading;                 // what the load will take then
};
