#pragma once

#include <string>
#include <string_view>

// Puts together the names of pictures, for Picture::SetName and Image::SetPicture. When there is no
// file of that name, the theme paints the picture.
class AtlasManager {
 public:
  static std::string GetSprite(std::string_view atlasName, std::string_view spriteName);
  static std::string GetPackageItems(std::string_view spriteName);  // the icon of an item
  static std::string GetResources(std::string_view spriteName) { return std::string(spriteName); }

  // The frame around an item, by its quality from 1 to 8.
  static std::string GetQualityName(int quality);
  static std::string GetQualitySpriteItem(int quality);
  static std::string GetWuXingSpriteItem(int wuxingType);  // metal, wood, water, fire, earth
  static std::string GetXiYouItemSprite();
};
