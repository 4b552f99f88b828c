/*
 * Gives each listed panel a static function without parameters that hands the panel's name to
 * MyLauncher::Register. The OPENER macro generates all these functions, so they differ only in
 * their own name and in the string they pass. They keep no state and return nothing, which leaves
 * a caller with nothing to hold on to: to display the panel, it goes back to MyLauncher. Because
 * the bodies stand inside the struct, they are implicitly inline, and several source files can
 * include this header without duplicate definitions.
 */
#pragma once

#include "ui/MyLauncher.h"

// Despite the name, these functions only create panels. MyLauncher::Show makes them visible.
struct Openers {
// The function and the panel are separate arguments because their names don't always match:
// _FaZhanPanel registers "FazhanPanel", and _FuQiBeiBaoTanChuangPanel registers "InventoryInfoBg".
// Change one without assuming that the other follows. The macro doesn't compare the two, so a
// mistyped function name fails where it is called, but a mistyped string still passes through the
// macro. Listing the same function twice doesn't compile, while two functions may share a panel.
// An entry needs no semicolon, since it expands to a complete function body. The #undef after the
// list keeps the macro out of the files that include this header.
#define OPENER(function, uiName)  \
  static void function() {        \
    MyLauncher::Register(uiName); \
  }
  // clang-format off
  OPENER(_HelpPanel, "HelpPanel") OPENER(_FabuMenpaiGonggaoPanel, "FabuMenpaiGonggaoPanel")
  OPENER(_MenPaiFengLuPanel, "MenPaiFengLuPanel") OPENER(_MenpaiShopPanel, "MenpaiShopPanel")
  OPENER(_MenpaiDiweiPanel, "MenpaiDiweiPanel") OPENER(_EmailPanel, "EmailPanel")
  OPENER(_BaoShiUpGrade, "BaoShiUpGrade") OPENER(_SkillChoosePanel, "SkillChoosePanel")
  OPENER(_FabaoGuanmoPanel, "FabaoGuanmoPanel") OPENER(_FabaoXuelianPanel, "FabaoXuelianPanel")
  OPENER(_ShenTongPanel, "ShenTongPanel") OPENER(_TianGouPanel, "TianGouPanel")
  OPENER(_ChongzhiPanel, "ChongzhiPanel") OPENER(_PutawayPanel, "PutawayPanel")
  OPENER(_YaoYuanInfoPanel, "YaoYuanInfoPanel") OPENER(_HanYuChuangPanel, "HanYuChuangPanel")
  OPENER(_JiyuanShopPanel, "JiyuanShopPanel") OPENER(_ShuruMimaPanel, "ShuruMimaPanel")
  OPENER(_TianjiChoosePanel, "TianjiChoosePanel") OPENER(_XisuiPanel, "XisuiPanel")
  OPENER(_DuorenFangjianPanel, "DuorenFangjianPanel") OPENER(_TuZhiInfoPanel, "TuZhiInfoPanel")
  OPENER(_FaShenShenTongPanel, "FaShenShenTongPanel")
  OPENER(_FaShenXiuLianPanel, "FaShenXiuLianPanel") OPENER(_ChongZhuAddPanel, "ChongZhuAddPanel")
  OPENER(_DuorenZuduiPanel, "DuorenZuduiPanel")
  OPENER(_AuctionSelectTypePanel, "AuctionSelectTypePanel")
  OPENER(_AuctionselectPanel, "AuctionselectPanel")
  OPENER(_HuaiTaiShiYuePanel, "HuaiTaiShiYuePanel") OPENER(_ZiNvPanel, "ZiNvPanel")
  OPENER(_QiuHunPanel, "QiuHunPanel") OPENER(_GuiJiePanel, "GuiJiePanel")
  OPENER(_FuKePanel, "FuKePanel") OPENER(_FuQiBeiBaoPanel, "FuQiBeiBaoPanel")
  OPENER(_WorldBossPaihangPanel, "WorldBossPaihangPanel")
  OPENER(_TiaozhanPaihangPanel, "TiaozhanPaihangPanel")
  OPENER(_LingPoXiangQianPanel, "LingPoXiangQianPanel") OPENER(_XueJiPanel, "XueJiPanel")
  OPENER(_JieFengPanel, "JieFengPanel") OPENER(_TianZunHongBaoPanel, "TianZunHongBaoPanel")
  OPENER(_LingPoPanel, "LingPoPanel") OPENER(_XueJiTanChuangPanel, "XueJiTanChuangPanel")
  OPENER(_ShenTongSelectPanel, "ShenTongSelectPanel")
  OPENER(_MenPaiCangJingGeSkillPanel, "MenPaiCangJingGeSkillPanel")
  OPENER(_MapChoosePanel, "MapChoosePanel") OPENER(_SureDealPanel, "SureDealPanel")
  OPENER(_TanKuangLibaoPanel, "TanKuangLibaoPanel") OPENER(_MenpaiJindiPanel, "MenpaiJindiPanel")
  OPENER(_ChakanInfoPanel, "ChakanInfoPanel") OPENER(_ShenMiShopPanel, "ShenMiShopPanel")
  OPENER(_YouWanPanel, "YouWanPanel") OPENER(_SkillXiuLianPanel, "SkillXiuLianPanel")
  OPENER(_MengXinGongLvePanel, "MengXinGongLvePanel") OPENER(_GaiZaoPanel, "GaiZaoPanel")
  OPENER(_MailInfoPanel, "MailInfoPanel")
  OPENER(_MenpaiShiwuJiesuanPanel, "MenpaiShiwuJiesuanPanel") OPENER(_WebPanel, "WebPanel")
  OPENER(_WuXingPanel, "WuXingPanel") OPENER(_ShowLoverPanel, "ShowLoverPanel")
  OPENER(_ShenHePanel, "ShenHePanel") OPENER(_ShenHeItemChoosePanel, "ShenHeItemChoosePanel")
  OPENER(_JiYuPanel, "JiYuPanel") OPENER(_HeDengTanChuangPanel, "HeDengTanChuangPanel")
  OPENER(_ActivityDialogPanel, "ActivityDialogPanel") OPENER(_TaskInfoPanel, "TaskInfoPanel")
  OPENER(_FaZhanPanel, "FazhanPanel") OPENER(_MenpaiLianqiGepanel, "MenpaiLianbaogePanel")
  OPENER(_MenpanLogPanel, "MenpaiLogPanel") OPENER(_MenPaiChengYuanPanel, "MenpaiChengyuanPanel")
  OPENER(_MenpaiGuanliPanel, "MenpaiGuanLiPanel") OPENER(_VolumnPanel, "VolumnPanel")
  OPENER(_GongnuePanel, "GongnuePanel") OPENER(_XianlianPanel, "XianlianPanel")
  OPENER(_FabaoInfoBg, "FabaoInfoBg") OPENER(_FabaoPartInfoBg, "FabaoPartInfoBg")
  OPENER(_FabaoJuqiPanel, "FabaoJuqiPanel") OPENER(_HuoDongPanel, "HuoDongPanel")
  OPENER(_EquipStongPanel, "EquipStongPanel") OPENER(_DongfuChooseListBg, "DongfuChooseListBg")
  OPENER(_InquireElixirPnael, "InquireElixirPanel") OPENER(_ZhuanShengPanel, "ZhuanshengPanel")
  OPENER(_EquipChuanCheng, "EquipChuanChengBg") OPENER(_HaorenkaUpGrade, "HaorenkaUpGrade")
  OPENER(_ChangeNamePanel, "ChangeName") OPENER(_ChanggeSexPanel, "ChangeSex")
  OPENER(_ChongwuPanel, "ChongwuBg") OPENER(_JieChuShiTuPanel, "JieChuShituPanel")
  OPENER(_ShiMingRenZheng, "ShiMingRenZhengPanel")
  OPENER(_WorldBossShanghaiRewardPanel, "ShangHaiJiangliPanel")
  OPENER(_AddLoverPanel, "ChooseLianRenPanel") OPENER(_FuQiBossPanel, "FuqiBossPanel")
  OPENER(_JiFenShopPanel, "JifenShopPanel") OPENER(_YuanZhuPanel, "YuanZhupanel")
  OPENER(_TuijianPanel, "TuiJianPanel") OPENER(_ShouYePanel, "ShouyePanel")
  OPENER(_DaoTaiShenTongPanel, "DaoTaiDingZhiPanel")
  OPENER(_FuQiBeiBaoTanChuangPanel, "InventoryInfoBg") OPENER(_TeQuanPanel, "TequanPanel")
  OPENER(_DialogUI, "DialogPanel") OPENER(_CommonDutiaoManager, "DutiaoController")
  OPENER(_HeDengQiFuPanel, "HeDengPanel") OPENER(_PlayerJiYuPanel, "qitajiyuBg")
  // clang-format on
#undef OPENER
};
