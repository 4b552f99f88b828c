#include "spare/UIAnimCfg.h"

namespace Varne {

namespace {

// The pictures of each animation: the number of the file that contains them, and the beginning of
// their names. The animations stand in the same order as in the enum UIAnimID.
constexpr UIAnimCfg presets[] = {
    {},
    {70101, "liuguang__"},
    {70101, "mouse_attack__"},
    {70101, "liuguang__"},
    {70101, "liuguang__"},
    {70101, "mouse_talk__"},
    {70101, "sbjinzhi__"},
    {70101, "mouse_caozuo__"},
    {70101, "mouse_mai__"},
    {70101, "mouse_picker__"},
    {70108, "anim_zhandou_zdxl__"},
    {70108, "anim_zhandou_zdzd__"},
    {},
    {70120, "fx_PZ_lan__"},
    {70120, "fx_PZ_zi__"},
    {70120, "fx_PZ_cheng__"},
    {70120, "fx_PZ_hong__"},
    {70120, "fx_PZ_jin__"},
    {70120, "fx_LDL_gxa__"},
    {70120, "fx_LDL_gxb__"},
    {70120, "fx_LDL_gxc__"},
    {70121, "fx_XWSJ__"},
    {70122, "fx_PZ_cheng__"},
    {70122, "fx_PZ_hong__"},
    {70122, "fx_PZ_jin__"},
    {70124, "fx_CWPZ_lan__"},
    {70124, "fx_CWPZ_zi__"},
    {70124, "fx_CWPZ_cheng__"},
    {70124, "fx_CWPZ_hong__"},
    {70124, "fx_CWPZ_jin__"},
    {70123, "fx_TY05__"},
    {70123, "fx_DJ04__"},
    {70125, "fx_zbrlfire__"},
    {70125, "fx_uitrail__"},
    {2, "fx_JMJF__"},
    {2, "fx_JMLW__"},
    {2, "fx_JMZL__"},
    {70126, "fx_bh_a__"},
    {70126, "fx_bh_b__"},
    {70141, "fx_wx_1__"},
    {70141, "fx_wx_2__"},
    {70141, "fx_wx_3__"},
    {70141, "fx_wx_4__"},
    {70123, "fx_DJ01__"},
    {70125, "fx_mb__"},
    {70122, "fx_fire__"},
    {70144, "fx_icon__"},
    {70014, "fx_wq__"},
    {},
    {70119, "fx_btn1__"},
    {70119, "fx_btn2__"},
    {70119, "fx_btn3__"},
    {70119, "fx_btn4__"},
    {70137, "fx_btn5a__"},
    {70137, "fx_btn5b__"},
    {70137, "fx_btn5c__"},
    {70137, "fx_btn6__"},
    {70137, "fx_btn7__"},
    {70137, "fx_btn8__"},
    {70137, "fx_btn8__"},
    {70137, "fx_btn9__"},
    {70137, "fx_btn10__"},
    {70137, "fx_btn10__"},
    {70126, "fx_bh_bb__"},
    {70126, "fx_bh_v__"},
    {70126, "fx_bh_o__"},
    {70126, "fx_bh_r__"},
    {70126, "fx_bh_g__"},
    {70132, "fx_cccg__"},
    {70133, "fx_jdcg__"},
    {70134, "fx_jjcg__"},
    {70135, "fx_tscg__"},
    {70136, "fx_tssb__"},
    {70131, "fx_icom__"},
    {70145, "fx_xytm_b__"},
    {70145, "fx_xnnx__"},
    {70145, "fx_xsnx__"},
    {70145, "fx_xytm__"},
    {70145, "fx_ymnx__"},
    {70145, "fx_zmnx__"},
    {70139, "fx_dj__"},
    {70139, "fx_ksh__"},
    {70139, "fx_jsz__"},
    {70121, "fx_flsd_tishi__"},
    {70121, "fx_flsd_jiesuo__"},
    {70121, "fx_flsd_xg__"},
    {2, "fx_xzk_xg__"},
};

constexpr int firstGlow = static_cast<int>(UIAnimID::anim_btn_around_one);
constexpr std::string_view slices[] = {
    "btn_com_250x60_01",   "btn_com_236x58_01",   "btn_com_168x52_01",   "btn_com_186x60_01",
    "btn_com_100x36_a_01", "btn_com_100x36_b_01", "btn_com_100x36_c_01", "btn_com_128x36_01",
    "btn_com_146x46_01",   "btn_com_78x34_a_01",  "btn_com_78x34_b_01",  "btn_com_46x26_01",
    "btn_com_112x36_01",   "btn_com_134x40_01"};

}  // namespace

const UIAnimCfg* UIAnimCfg::Gen(UIAnimID effectType) {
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
