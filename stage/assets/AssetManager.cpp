/*
 * Turns a queue of paths and addresses into named assets. A load takes over the whole queue, keeps
 * a few entries under way at a time, fetches addresses first, decodes on worker threads and
 * collects results by queue position. When the last one has arrived, the manager files them under
 * their names, then joins atlas and font descriptions with the pictures of the same name, and
 * after that the client hears 1. The manager alone owns the load and callbacks hold it weakly, so
 * dropping it is how a load is stopped.
 */
#include "stage/assets/AssetManager.h"

#include "stage/Stage.h"
#include "stage/assets/atlas.h"
#include "stage/data/files.h"
#include "stage/http/ByteStream.h"
#include "stage/loop/Timer.h"
#include "stage/render/picture.h"
#include "stage/text/BitmapFont.h"
#include "stage/text/fonts.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <variant>

namespace stage {
namespace {

constexpr std::size_t AT_ONCE = 4;            // files read and decoded at a time; others need the workers, too
constexpr std::uint64_t LARGEST = 16'000'000; // bytes of a file, wherever it comes from
constexpr double LONGEST = 60'000;            // milliseconds that an address may take
constexpr double MOST_PIXELS = 64e6;          // that one manager holds: some of them live as long as the game

struct Component {
    std::string_view name, extension;
};

// What the expression "([^\?\/\\]+?)(?:\.([\w\-]+))?(?:\?.*)?$" finds.
std::optional<Component> lastComponent(std::string_view path) {
    // Cuts away leading folders until a piece ends at the path's end or at a query. "a/b.c.png?12"
    // first drops "a/", then finds "b.c.png", whose last dot parts "b.c" from "png".
    while (true) {
        const std::size_t end = std::min(path.find_first_of("?/\\"), path.size());
        if (end > 0 && (end == path.size() || path[end] == '?')) {
            const std::string_view component = path.substr(0, end);
            const std::size_t dot = component.rfind('.');
            // With nothing before or after the last dot, as in ".png" or "a.", the whole component
            // is the name and there is no extension.
            if (dot == component.npos || dot == 0 || dot + 1 == end) return Component{component, {}};
            const std::string_view extension = component.substr(dot + 1);
            const bool plain = std::ranges::all_of(extension, [](char letter) {
                // Setting bit 0x20 folds capitals onto small letters, so one range covers both.
                return (letter >= '0' && letter <= '9') || ((letter | 0x20) >= 'a' && (letter | 0x20) <= 'z') ||
                       letter == '_' || letter == '-';
            });
            return plain ? Component{component.substr(0, dot), extension} : Component{component, {}};
        }
        // The rest is empty, so the path was empty or ended with a separator.
        if (end == path.size()) return std::nullopt;
        path.remove_prefix(end + 1);
    }
}

bool isAddress(std::string_view path) {
    return path.starts_with("http");
}

struct Description { // of an atlas or a font, waiting for its picture
    BytesPtr text;
};
struct Failed {
    std::string error;
};
using Asset = std::variant<TexturePtr, SoundPtr, BytesPtr, Description, Failed>;

// Runs on a worker, so it touches nothing but its arguments. Errors become a Failed value: if they
// were thrown, Stage::work would throw in the delivery, the entry would never be counted and the
// load would not end.
Asset decodeAsset(const std::string& path, const std::function<Bytes()>& read) {
    try {
        Bytes file = read();
        const std::string_view extension = lastComponent(path).value_or(Component()).extension;
        if (extension == "mp3") return Sound::read(std::move(file));
        // An address may lack a telling extension, so its content is tested for a picture unless
        // the extension already says otherwise. A local file is judged by extension alone, in
        // small letters.
        const bool told = extension == "txt" || extension == "skel" || extension == "xml" || extension == "fnt";
        if (extension == "png" || extension == "atf" || (isAddress(path) && !told && isPicture(file)))
            return Texture::fromPicture(std::move(file));
        BytesPtr bytes = std::make_shared<const Bytes>(std::move(file));
        if (extension == "xml" || extension == "fnt") return Description{std::move(bytes)};
        return bytes;
    } catch (const std::exception& error) {
        return Failed{error.what()};
    }
}

template <class Map> auto find(const Map& map, std::string_view name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : found->second;
}

// The map is sorted, so names sharing a prefix stand together from its lower bound on. An empty
// prefix gives all names, in order.
template <class Map> std::vector<std::string> names(const Map& map, std::string_view prefix) {
    std::vector<std::string> found;
    for (auto it = map.lower_bound(prefix); it != map.end() && it->first.starts_with(prefix); ++it)
        found.push_back(it->first);
    return found;
}

template <class Map> void erase(Map& map, std::string_view name) {
    const auto found = map.find(name);
    if (found != map.end()) map.erase(found);
}

} // namespace

// A load under way. Only its manager holds it, so whatever arrives after a stop finds nothing.
class AssetManager::Load final : public std::enable_shared_from_this<Load> {
public:
    const std::vector<Entry> entries;
    std::vector<Asset> assets; // of the entries, in their order

    // Empties the manager's queue, so what is enqueued during the load waits for the next one. The
    // assets are sized from the entries, which must therefore be declared first.
    Load(AssetManager& manager, Progress onProgress)
        : entries(std::exchange(manager.queue, {})), assets(entries.size()), _manager(manager),
          _onProgress(std::move(onProgress)) {}
    ~Load() {
        for (const auto& [index, stream] : _streams) stream->close();
    }

    // Starts one more entry, if one is left. It is called AT_ONCE times at the start and once per
    // arrival, which keeps the number under way from growing; an address keeps its place through
    // both fetching and decoding.
    void begin() {
        if (_begun == entries.size()) return;
        const std::size_t index = _begun++;
        const std::string& path = entries[index].path;
        if (isAddress(path)) {
            fetch(index);
        } else {
            decode(index, [path] {
                std::error_code missing;
                const std::uint64_t size = std::filesystem::file_size(path, missing);
                // On an error the size comes back as the largest number, so it counts only when
                // there was none. Testing before the read keeps a huge file out of memory.
                if (!missing && size > LARGEST) throw DataError("too large");
                return files::read(path);
            });
        }
    }

private:
    void fetch(std::size_t index) {
        // Several events and the timer may all report an end. The first takes the stream out of
        // the map, and later ones find no index there and do nothing.
        const auto end = [weak = weak_from_this(), index](const std::string& error) {
            const std::shared_ptr<Load> load = weak.lock();
            if (!load || !load->_streams.contains(index)) return;
            const std::shared_ptr<http::ByteStream> stream = load->_streams.extract(index).mapped();
            if (error.empty()) {
                load->decode(index, [bytes = stream->data().bytes()] { return bytes; });
            } else {
                stream->close();
                load->arrived(index, Failed{error});
            }
        };
        http::ByteStream::Events events;
        events.status = [end](int status, const http::Headers&) {
            if (status < 200 || status > 299) end("the server answers " + std::to_string(status));
        };
        events.progress = [end](std::uint64_t loaded, std::uint64_t total) {
            // A total announced as too large ends the fetch before the body has come; otherwise
            // the bytes received so far decide.
            if (std::max(loaded, total) > LARGEST) end("too large");
        };
        events.complete = [end] { end(""); };
        events.failed = [end](const http::Failure& failure) { end(failure.text); };
        _streams[index] = http::ByteStream::get(entries[index].path, std::move(events));
        // Counts from the start of this fetch, not from the queueing, and no longer matters once
        // decoding has begun.
        Timer::after(LONGEST, [end] { end("too slow"); });
    }

    void decode(std::size_t index, std::function<Bytes()> read) {
        // The path is copied because the load may be gone while the worker still runs.
        Stage::instance().work([path = entries[index].path, read = std::move(read)] { return decodeAsset(path, read); },
                               [weak = weak_from_this(), index](Asset asset) {
                                   if (const std::shared_ptr<Load> load = weak.lock())
                                       load->arrived(index, std::move(asset));
                               });
    }

    void arrived(std::size_t index, Asset asset) {
        assets[index] = std::move(asset);
        // The newcomer is already in its slot and so is counted. With pictures of 2048 by 2048,
        // fifteen make 62.9 million pixels and fit, while a sixteenth makes 67.1 million and
        // fails.
        if (std::holds_alternative<TexturePtr>(assets[index]) && pixels() > MOST_PIXELS)
            assets[index] = Failed{"too much beside all that is loaded"};
        // Must come before the client's function, which may end the manager. The fractions for
        // three entries are 1/3, 2/3 and 1.
        begin();
        const bool last = ++_done == entries.size();
        // Filing comes before the report, so at 1 the client finds everything by name and may
        // start another load.
        if (last) _manager.take(*this);
        // The function may load again, purge, or end the manager: nothing of it is touched afterwards.
        if (_onProgress) _onProgress(last ? 1 : static_cast<double>(_done) / static_cast<double>(entries.size()));
    }

    [[nodiscard]] double pixels() const { // of the pictures that are held and of those that have just come
        double sum = 0;
        const auto add = [&](const Texture& it) { sum += it.storedWidth() * it.storedHeight(); };
        for (const auto& [name, texture] : _manager._textures) add(*texture);
        // A slot still waiting holds a null TexturePtr, the variant's first alternative, hence the
        // second test. A picture that will replace one of the same name counts beside it until the
        // load is taken.
        for (const Asset& it : assets)
            if (const auto* const texture = std::get_if<TexturePtr>(&it); texture && *texture) add(**texture);
        return sum;
    }

    AssetManager& _manager;
    Progress _onProgress;
    std::size_t _begun = 0, _done = 0;
    std::map<std::size_t, std::shared_ptr<http::ByteStream>> _streams;
};

AssetManager::~AssetManager() {
    // Registered fonts stand outside this object and would otherwise stay registered after it.
    AssetManager::dispose();
}

std::optional<std::string> AssetManager::nameOf(std::string_view path) {
    const std::optional<Component> component = lastComponent(path);
    return component ? std::optional<std::string>(component->name) : std::nullopt;
}

std::string AssetManager::enqueue(const std::string& path) {
    return enqueueWithName(path);
}

std::string AssetManager::enqueueWithName(const std::string& path, const std::string& name) {
    // Duplicates are accepted; a path without a last component gets an empty name.
    queue.push_back({name.empty() ? nameOf(path).value_or("") : name, path});
    return queue.back().name;
}

bool AssetManager::isQueued(std::string_view name) const {
    return std::ranges::any_of(queue, [&](const Entry& entry) { return entry.name == name; });
}

bool AssetManager::loadQueue(Progress onProgress) {
    if (_load) return false;
    if (queue.empty()) {
        if (onProgress) onProgress(1);
        return true;
    }
    _load = std::make_shared<Load>(*this, std::move(onProgress));
    // Done here and not in the constructor, because weak_from_this works only once a shared_ptr
    // owns the load. Surplus calls return at once.
    for (std::size_t i = 0; i < AT_ONCE; ++i) _load->begin();
    return true;
}

void AssetManager::take(Load& load) {
    // The load survives this, since the callback that led here still holds it.
    _load = nullptr;
    for (std::size_t i = 0; i < load.entries.size(); ++i) {
        const std::string& name = load.entries[i].name;
        Asset& asset = load.assets[i];
        // Each kind has its own map, so "bell.png" and "bell.mp3" can share a name. Of two
        // pictures with one name, the later in the queue wins, whichever arrived first.
        if (auto* const texture = std::get_if<TexturePtr>(&asset)) _textures[name] = std::move(*texture);
        if (auto* const sound = std::get_if<SoundPtr>(&asset)) _sounds[name] = std::move(*sound);
        if (auto* const bytes = std::get_if<BytesPtr>(&asset)) _bytes[name] = std::move(*bytes);
        if (const auto* const failed = std::get_if<Failed>(&asset)) passOver(load.entries[i], failed->error);
    }
    // All pictures are there now, in whatever order they were queued.
    for (std::size_t i = 0; i < load.entries.size(); ++i) {
        const auto* const description = std::get_if<Description>(&load.assets[i]);
        if (!description) continue;
        try {
            join(load.entries[i], *description->text);
        } catch (const std::exception& error) {
            // This reports and does not remove: the picture stays available under its name.
            passOver(load.entries[i], error.what());
            // Either of the two may be the wrong one, as after half an update.
            for (std::size_t j = 0; j < load.entries.size(); ++j)
                if (load.entries[j].name == load.entries[i].name && std::holds_alternative<TexturePtr>(load.assets[j]))
                    passOver(load.entries[j], error.what());
        }
    }
}

void AssetManager::passOver(const Entry& entry, const std::string& error) {
    std::fprintf(stderr, "%s: %s\n", entry.path.c_str(), error.c_str());
}

void AssetManager::join(const Entry& entry, const Bytes& description) {
    const std::string_view text(reinterpret_cast<const char*>(description.data()), description.size());
    // The picture may also come from an earlier load.
    const TexturePtr sheet = find(_textures, entry.name);
    // Only paths with a recognised extension become a Description, so the component exists here.
    if (lastComponent(entry.path)->extension == "fnt") {
        // Reading comes first, so that an error leaves the registry and the map as they were.
        const auto font = BitmapFont::read(text, sheet);
        registerBitmapFont(entry.name, font);
        _fonts[entry.name] = font;
    } else {
        // Regions go by the names inside the atlas, not by the entry's name, and replace earlier
        // regions of the same name.
        for (auto& [name, region] : readAtlas(text, sheet)) _regions[name] = region;
    }
}

TexturePtr AssetManager::texture(std::string_view name) const {
    const TexturePtr own = find(_textures, name);
    return own ? own : find(_regions, name);
}

SoundPtr AssetManager::sound(std::string_view name) const {
    return find(_sounds, name);
}

BytesPtr AssetManager::bytes(std::string_view name) const {
    return find(_bytes, name);
}

std::vector<std::string> AssetManager::soundNames(std::string_view prefix) const {
    return names(_sounds, prefix);
}

std::vector<std::string> AssetManager::bytesNames(std::string_view prefix) const {
    return names(_bytes, prefix);
}

void AssetManager::addSound(const std::string& name, SoundPtr sound) {
    _sounds[name] = std::move(sound);
}

void AssetManager::removeSound(std::string_view name) {
    erase(_sounds, name);
}

void AssetManager::removeBytes(std::string_view name) {
    erase(_bytes, name);
}

void AssetManager::purge() {
    // Disposing alone leaves the queue as it is.
    queue.clear();
    dispose();
}

// The base is not disposed: it would send no more events, and a manager can be used again.
void AssetManager::dispose() {
    // Unless one of its callbacks is running, this destroys the load at once, which closes its
    // open streams.
    _load = nullptr;
    for (const auto& [name, font] : _fonts) {
        // Another manager may have registered its own font under this name since, and that one
        // must stay.
        if (bitmapFont(name) == font) registerBitmapFont(name, nullptr);
    }
    _fonts.clear();
    _textures.clear();
    _regions.clear();
    _sounds.clear();
    _bytes.clear();
    offAll();
}

} // namespace stage
