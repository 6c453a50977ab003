// Finding things on the stage of a journey.
#pragma once

#include "client/ui/shell/MainGpuSprite.h"
#include "stage/text/TextField.h"

#include <algorithm>

// All of that class, from the bottom to the top.
template <class T> std::vector<T*> allIn(stage::DisplayObject& within, bool alsoHidden = true) {
    std::vector<T*> found;
    // A hidden container ends the search for its whole branch, even where its children count as
    // visible themselves.
    if (!alsoHidden && !within.visible()) return found;
    if (T* const it = dynamic_cast<T*>(&within)) found.push_back(it);
    // The parent is already in the list when its children follow in their order, which gives the
    // order from bottom to top.
    if (const auto* const container = dynamic_cast<stage::Container*>(&within))
        for (const auto& child : container->children())
            std::ranges::copy(allIn<T>(*child, alsoHidden), std::back_inserter(found));
    return found;
}

// Those of them that are visible.
template <class T> std::vector<T*> seen(stage::DisplayObject& within = *MainGpuSprite::instance()) {
    return allIn<T>(within, false);
}

inline std::vector<stage::DisplayObject*> named(std::string_view name) {
    auto all = seen<stage::DisplayObject>();
    // The whole name must match, and hidden objects are already left out by seen.
    std::erase_if(all, [&](const auto* it) { return it->name() != name; });
    return all;
}

// A part of the text of a single visible field is enough; text spread over two fields is not
// found.
inline bool showsPart(std::string_view part) {
    return std::ranges::any_of(seen<stage::TextField>(),
                               [&](const auto* text) { return text->shown().find(part) != std::string::npos; });
}

// In the coordinates of MainGpuSprite, whatever the object's own parent is: a box at x 100 with a
// width of 40 gives 120.
inline stage::Point middleOf(const stage::DisplayObject& object) {
    const stage::Rect box = object.bounds(MainGpuSprite::instance());
    return {box.x + box.width / 2, box.y + box.height / 2};
}
