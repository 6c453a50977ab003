// Whatever is given away, as the player sees it: in presents, rewards and offers. The kinds are those of ItemType.
#pragma once

#include <memory>
#include <string>

class ImageWrapper;
namespace stage {
class DisplayObject;
}

[[nodiscard]] std::string itemName(int itemType, int itemId);               // empty for what nobody knows
[[nodiscard]] std::string itemText(int itemType, int itemId, int itemNum);  // with how many: "オーブ ×5"
[[nodiscard]] std::shared_ptr<ImageWrapper> evolutionItemImage(int itemId); // as large as it is drawn
// A square of that size.
[[nodiscard]] std::shared_ptr<stage::DisplayObject> itemPicture(int itemType, int itemId, double size);
