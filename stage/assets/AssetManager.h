// Loads files and hands them out by name: pictures, sounds, atlases, bitmap fonts, and everything else as raw bytes.
//
//     assets.enqueue("ui/bell.png");
//     assets.loadQueue([&](double loaded) { if (loaded == 1) show(assets.texture("bell")); });
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/events.h"
#include "stage/render/Texture.h"
#include "stage/sound/Sound.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

class BitmapFont;
using BytesPtr = std::shared_ptr<const Bytes>;

class AssetManager : public Dispatcher {
public:
    using Progress = std::function<void(double loaded)>;

    AssetManager() = default;
    ~AssetManager() override;

    // The last component of a path or address, without query and last extension: "a/b.c.png?12" is "b.c". None when it
    // ends with a slash.
    [[nodiscard]] static std::optional<std::string> nameOf(std::string_view path);

    // A path, or an address that begins with "http". Answer the name under which it will be found.
    std::string enqueue(const std::string& path);
    std::string enqueueWithName(const std::string& path, const std::string& name = "");
    [[nodiscard]] bool isQueued(std::string_view name) const; // and not yet taken for loading

    // Loads what waits now. Reports growing fractions and, when all is there and the manager is idle again, exactly one
    // 1; with an empty queue before it returns, else never inside the call. What cannot be read is passed over. While
    // it is loading it answers false, and the function is never called.
    virtual bool loadQueue(Progress onProgress);
    [[nodiscard]] bool isLoading() const { return _load != nullptr; }

    // Each answers none when there is no such thing.
    [[nodiscard]] TexturePtr texture(std::string_view name) const; // a picture, else the region of an atlas
    [[nodiscard]] SoundPtr sound(std::string_view name) const;
    [[nodiscard]] BytesPtr bytes(std::string_view name) const;
    [[nodiscard]] std::vector<std::string> soundNames(std::string_view prefix = "") const;
    [[nodiscard]] std::vector<std::string> bytesNames(std::string_view prefix = "") const;

    // What is removed lives on with whoever holds it, and may be added to another manager.
    void addSound(const std::string& name, SoundPtr sound);
    void removeSound(std::string_view name);
    void removeBytes(std::string_view name);

    // Empties the queue and disposes. The manager can be used again.
    void purge();
    // Stops a load, of which nothing more is heard, and lets go of everything.
    void dispose() override;

protected:
    struct Entry {
        std::string name, path;
    };
    std::vector<Entry> queue; // a subclass may rewrite the paths before a load

    // Called for what could not be read, or an atlas or font and its picture that do not fit, before the load reports
    // its end.
    virtual void passOver(const Entry& entry, const std::string& error);

private:
    class Load;
    template <class T> using Named = std::map<std::string, T, std::less<>>;

    void take(Load& load);
    void join(const Entry& entry, const Bytes& description); // an atlas or a font with its picture

    std::shared_ptr<Load> _load;
    Named<TexturePtr> _textures, _regions;
    Named<SoundPtr> _sounds;
    Named<BytesPtr> _bytes;
    Named<std::shared_ptr<const BitmapFont>> _fonts;
};

} // namespace stage
