// Fetches packs of contents and shows which one it is at, and a bar for how much of that one is there. Where it fails,
// it asks the player and tries again.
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
    void show();
    void failed(const GameError& error);
    void completed();

    std::vector<std::string> _contentsUpdateList;
    std::function<void()> _completeCallback;
    std::shared_ptr<ZipContentsDownloader> _downloader;
    double _arrived = 0, _shown = 0; // packs; what is shown follows in a few frames, so that each is seen to fill
    std::shared_ptr<TextFieldWrapper> _counter;
    std::shared_ptr<ImageWrapper> _bar;
};
