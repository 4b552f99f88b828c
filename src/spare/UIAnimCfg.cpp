/*
 * Finds the pictures of an animation and matches button pictures with their glow. Both constant
 * tables are indexed by position, so their order ties them to UIAnimID.
 */
#include "spare/UIAnimCfg.h"

#include <algorithm>

namespace Varne {

namespace {

// Comes from the same list as the enum, so a row's index equals its id.
constexpr UIAnimCfg presets[] = {
#define ANIMATION(name, atlas, pictures) {atlas, pictures},
#include "spare/animations.inc"
#undef ANIMATION
};

// The slices must follow the order of the enum from this id on: "btn_com_168x52_01" at index 2
// belongs to firstGlow + 2.
constexpr int firstGlow = static_cast<int>(UIAnimID::anim_btn_around_one);
constexpr std::string_view slices[] = {
    "btn_com_250x60_01",   "btn_com_236x58_01",   "btn_com_168x52_01",   "btn_com_186x60_01",
    "btn_com_100x36_a_01", "btn_com_100x36_b_01", "btn_com_100x36_c_01", "btn_com_128x36_01",
    "btn_com_146x46_01",   "btn_com_78x34_a_01",  "btn_com_78x34_b_01",  "btn_com_46x26_01",
    "btn_com_112x36_01",   "btn_com_134x40_01"};

}  // namespace

const UIAnimCfg* UIAnimCfg::Gen(UIAnimID effectType) {
  // A negative id becomes a huge index and fails the range check.
  const auto index = static_cast<size_t>(effectType);
  return index < std::size(presets) && presets[index].nAtlasId ? &presets[index] : nullptr;
}

std::string_view UIAnimCfg::GetComBtnEffectSliceName(UIAnimID animID) {
  const int index = static_cast<int>(animID) - firstGlow;
  return index >= 0 && index < std::ssize(slices) ? slices[index] : "not_found";
}

UIAnimID UIAnimCfg::GetComBtnSliceEffectType(std::string_view sliceName) {
  const auto slice = std::ranges::find(slices, sliceName);
  if (slice == std::end(slices)) return UIAnimID::anim_none;
  return static_cast<UIAnimID>(firstGlow + (slice - std::begin(slices)));
}

}  // namespace Varne
