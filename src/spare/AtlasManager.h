#pragma once

#include <string>
#include <string_view>

// Builds the names of pictures. Pictures without a file are painted by the theme.
class AtlasManager {
 public:
  static std::string GetSprite(std::string_view atlasName, std::string_view spriteName);
  static std::string GetPackageItems(std::string_view spriteName);  // the icon of an item
  static std::string GetResources(std::string_view spriteName) { return std::string(spriteName); }

  // Return the colour for a quality from 1 to 8, and the item frame in this colour.
  static std::string GetQualityName(int quality);
  static std::string GetQualitySpriteItem(int quality);
  // Returns an element's icon: 0 metal, 1 wood, 2 water, 3 fire, 4 earth.
  static std::string GetWuXingSpriteItem(int wuxingType);
  static std::string GetXiYouItemSprite();
};
