// Fetches packs of contents and shows how far that is. Where it fails, it asks the player and tries again.
#pragma once

#include "client/ui/widgets/wrappers.h"

class GameError;
class ZipContentsDownloader;

class ContentsUpdateView final : public SpriteWrapper {
public:
    // Calls back once all packs are there and the store says so: the server will not list them again.
    ContentsUpdateView(std::vector<std::string> contentsUpdateList, std::function<void()> completeCallback);

    void downloadZip();
    void dispose() override;

private:
    void showProgress(double progress); // 0 to 1 over all packs
    void failed(const GameError& error);
    void completed();

    std::vector<std::string> _contentsUpdateList;
    std::function<void()> _completeCallback;
    std::shared_ptr<ZipContentsDownloader> _downloader;
    std::shared_ptr<TextFieldWrapper> _counter;
    std::shared_ptr<ImageWrapper> _bar;
};
