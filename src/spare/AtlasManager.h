#pragma once

#include <string>
#include <string_view>

// Returns the names of pictures, for example "atlas/items/bai".
class AtlasManager {
 public:
  static std::string GetSprite(std::string_view atlasName, std::string_view spriteName);
  static std::string GetPackageItems(std::string_view spriteName);  // the icon of an item
  static std::string GetResources(std::string_view spriteName) { return std::string(spriteName); }

  // Return the name of a quality's colour, and the picture of the item frame with this colour.
  static std::string GetQualityName(int quality);
  static std::string GetQualitySpriteItem(int quality);
  // Returns an element's icon: 0 metal, 1 wood, 2 water, 3 fire, 4 earth.
  static std::string GetWuXingSpriteItem(int wuxingType);
  static std::string GetXiYouItemSprite();
};
