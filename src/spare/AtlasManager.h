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

  // GetQualityName returns the colour that stands for a quality from 1 to 8, such as "bai" (white).
  // GetQualitySpriteItem returns the picture of an item's frame in this colour.
  static std::string GetQualityName(int quality);
  static std::string GetQualitySpriteItem(int quality);
  // Returns the icon of an element: 0 is metal, 1 wood, 2 water, 3 fire and 4 earth.
  static std::string GetWuXingSpriteItem(int wuxingType);
  static std::string GetXiYouItemSprite();
};
