#pragma once

#include "engine/Skeleton.h"
#include "spare/AtlasManager.h"
#include "ui/Widgets.h"

// Shows items, quality frames and animated characters by the short names of their pictures.
class ImageExtend {
 public:
  static void ZROverrideSprite(const Image& img, std::string_view spriteName) {
    img.SetPicture(AtlasManager::GetPackageItems(spriteName));
  }
  static void ZRQualityOverrideSprite(const Image& img, int quality) {
    img.SetPicture(AtlasManager::GetQualitySpriteItem(quality));
  }
  // Shows an animated character. Returns false when it is shown already.
  static bool ZrSetSkeletonDataAsset(Skeleton& view, const std::string& url) {
    if (view.Model() == url) return false;
    view.SetModel(url);
    return true;
  }
};
