#pragma once

#include <cstdint>
#include <string_view>

namespace Varne {

enum class UIAnimID {
#define ANIMATION(name, atlas, pictures) name,
#include "spare/animations.inc"
#undef ANIMATION
};

// The pictures of an animation are in the file number nAtlasId, and their names begin with strVal.
struct UIAnimCfg {
  uint32_t nAtlasId;
  std::string_view strVal;

  static const UIAnimCfg* Gen(UIAnimID effectType);  // null for effects without pictures

  // Some buttons have an animation that lets them glow. These functions convert between this
  // animation and the name of the button's picture.
  static std::string_view GetComBtnEffectSliceName(UIAnimID animID);  // or "not_found"
  static UIAnimID GetComBtnSliceEffectType(std::string_view sliceName);
};

}  // namespace Varne
