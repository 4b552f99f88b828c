#pragma once

#include <string>
#include <string_view>

// Builds the names of pictures for Picture::SetName and Image::SetPicture. If there is no file of
// that name, the theme paints the picture.
class AtlasManager {
 public:
  static std::string GetSprite(std::string_view atlasName, std::string_view spriteName);
  static std::string GetPackageItems(std::string_view spriteName);  // the icon of an item
  static std::string GetResources(std::string_view spriteName) { return std::string(spriteName); }

  // The frame around an item of this quality, from 1 to 8.
  static std::string GetQualityName(int quality);
  static std::string GetQualitySpriteItem(int quality);
  // The mark of an element, from 0 to 4: metal, wood, water, fire, earth.
  static std::string GetWuXingSpriteItem(int wuxingType);
  static std::string GetXiYouItemSprite();
};
