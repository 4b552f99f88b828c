#pragma once

#include "engine/Skeleton.h"
#include "spare/AtlasManager.h"
#include "ui/Widgets.h"

// Shows an item's picture, the frame for an item's quality, or an animated character.
class ImageExtend {
 public:
  static void ZROverrideSprite(const Image& img, std::string_view spriteName) {
    img.SetPicture(AtlasManager::GetPackageItems(spriteName));
  }
  static void ZRQualityOverrideSprite(const Image& img, int quality) {
    img.SetPicture(AtlasManager::GetQualitySpriteItem(quality));
  }
  // Shows an animated character. Returns false if `view` already shows it.
  static bool ZrSetSkeletonDataAsset(Skeleton& view, const std::string& url) {
    if (view.Model() == url) return false;
    view.SetModel(url);
    return true;
  }
};
