#pragma once

#include <cstdint>
#include <string_view>

namespace Varne {

enum class UIAnimID {
  anim_none,
  anim_mouse_common,
  anim_mouse_attack,
  anim_mouse_player,
  anim_mouse_transmit,
  anim_mouse_dialog,
  anim_mouse_organswitch,
  anim_mouse_collect,
  anim_mouse_saleout,
  anim_mouse_dropper,
  anim_auto_move,
  anim_auto_fight,
  anim_z_hang,
  anim_medicine_blue,
  anim_medicine_purple,
  anim_medicine_orenge,
  anim_medicine_red,
  anim_medicine_gold,
  anim_medicine_merge_src,
  anim_medicine_merge_line,
  anim_medicine_merge_des,
  anim_cult_upgrade,
  anim_goods_rank_orenge,
  anim_goods_rank_red,
  anim_goods_rank_gold,
  anim_pet_rank_blue,
  anim_pet_rank_purple,
  anim_pet_rank_orenge,
  anim_pet_rank_red,
  anim_pet_rank_gold,
  anim_palace_unlocked,
  anim_palace_selected,
  anim_smelt_flame,
  anim_slider_refresh,
  anim_login_a,
  anim_login_b,
  anim_login_c,
  anim_trans_perc_break,
  anim_trans_perc_actived,
  anim_trans_perc_blue,
  anim_trans_perc_purple,
  anim_trans_perc_orange,
  anim_trans_perc_gold,
  anim_pet_star_effect,
  anim_faction_battle_effect,
  anim_com_atk_effect,
  anim_system_icon_effect,
  anim_map_kingflag_effect,
  anim_btn_around_charge2,
  anim_btn_around_one,
  anim_btn_around_two,
  anim_btn_around_three,
  anim_btn_around_four,
  anim_btn_around_five_a,
  anim_btn_around_five_b,
  anim_btn_around_five_c,
  anim_btn_around_six,
  anim_btn_around_seven,
  anim_btn_around_eight_a,
  anim_btn_around_eight_b,
  anim_btn_around_nine,
  anim_btn_around_ten,
  anim_btn_around_eleven,
  anim_one_fire_effect_blue,
  anim_one_fire_effect_purple,
  anim_one_fire_effect_orange,
  anim_one_fire_effect_red,
  anim_one_fire_effect_gold,
  anim_text_cccg_effect,
  anim_text_jdcg_effect,
  anim_text_jjcg_effect,
  anim_text_tscg_effect,
  anim_text_tssb_effect,
  anim_icon_level_up_effect,
  anim_spec_system_icon_effect,
  anim_spec_xytm_name1_effect,
  anim_spec_xytm_name2_effect,
  anim_spec_xytm_name3_effect,
  anim_spec_xytm_name4_effect,
  anim_spec_xytm_name5_effect,
  anim_sacri_head_click,
  anim_sacri_head_award,
  anim_sacri_head_sacring,
  anim_mineral_tips,
  anim_mineral_unlock,
  anim_mineral_star,
  anim_create_role_select,
};

// Where the pictures of an animation are. nAtlasId is the number of the file that contains them,
// and their names begin with strVal.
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
