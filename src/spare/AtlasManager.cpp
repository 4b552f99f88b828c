/*
 * Builds the names of pictures as plain text, without checking that such a picture exists. The
 * item functions all end in GetSprite with the atlas "items".
 */
#include "spare/AtlasManager.h"

#include <fmt/format.h>

#include "core/ToolManager.h"

std::string AtlasManager::GetSprite(std::string_view atlasName, std::string_view spriteName) {
  // Strips at most one slash from each end, so "/items/" and "items" give the same name.
  if (atlasName.starts_with('/')) atlasName.remove_prefix(1);
  if (atlasName.ends_with('/')) atlasName.remove_suffix(1);
  return fmt::format("atlas/{}/{}", atlasName, spriteName);
}

std::string AtlasManager::GetPackageItems(std::string_view spriteName) {
  return GetSprite("items", spriteName);
}

std::string AtlasManager::GetQualityName(int quality) {
  const std::string name = ToolManager::GetQulity(quality);
  // Without this fallback, a quality with no name would give "atlas/items/", which names no
  // picture.
  return name.empty() ? "bai" : name;
}

std::string AtlasManager::GetQualitySpriteItem(int quality) {
  return GetPackageItems(GetQualityName(quality));
}

std::string AtlasManager::GetXiYouItemSprite() {
  return GetPackageItems("itemflag_xiyou");
}

std::string AtlasManager::GetWuXingSpriteItem(int wuxingType) {
  constexpr const char* names[] = {"wuxing_jin", "wuxing_mu", "wuxing_shui", "wuxing_huo",
                                   "wuxing_tu"};
  // Numbers outside 0 to 4 take the first icon, so -1 or 5 can't read past the array.
  return GetPackageItems(names[wuxingType >= 0 && wuxingType < 5 ? wuxingType : 0]);
}
