#include "features/benches/benches.h"

#include "core/MessageManger.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "ui/MyUiManger.h"

using namespace GameServerMessage;

namespace {

// Returns what to tell the player about this work on a part of a treasure. The number of parameters
// shows what the work was. Returns "" if another panel tells him.
std::string ResultOfPartWork(const TocMagicWeaponOp& reply) {
  const size_t parameters = reply.params.size();
  switch (reply.opType) {
    case VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA:
      return reply.bDealSuccess ? "淬炼成功" : "淬炼失败";  // this work needs luck
    case VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN:
      if (parameters == 0) return "归元成功！";
      return parameters == 1 ? "" : "改造成功！";  // 1: a whole treasure has ascended or was reborn
    case VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU:
      return parameters == 1 ? "" : "重铸成功！";  // 1: an attribute was copied within the part
    case VQMAGICWEAPONOPTYPE_ADDCHONGZHU:
      return "重铸追加成功";
    case VQMAGICWEAPONOPTYPE_CHUANCHENG:
      return parameters >= 3 ? "" : "传承成功！";  // 3: a whole treasure has passed something on
    default:
      return "";
  }
}

// Tells the player the result of his work on a part of a treasure. An inheritance closes its panel.
void OnPartWork(const TocMagicWeaponOp& reply) {
  const std::string result = reply.bSuccess ? ResultOfPartWork(reply) : "";
  if (result.empty()) return;
  constexpr const char* inheritancePanel = "EquipChuanChengBg";
  const bool isInheritance = reply.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG;
  if (isInheritance && IsOnBench(inheritancePanel, reply.chuanChengEquipIndex))
    MyUiManger::CloseBtnClick(inheritancePanel);
  MessageManger::Show(result);
}

}  // namespace

// Registers all panels for improving equipment, and what the client does with the replies.
void RegisterBenches() {
  RegisterEquipStrong();
  RegisterGaiZao();
  RegisterEquipQianming();
  RegisterEquipChuanCheng();
  RegisterXianLian();
  RegisterSeals();
  RegisterEffects();
  RegisterGems();
  RegisterGemMerge();
  RegisterSouls();
  RegisterShenBing();
  RegisterRonglian();
  RegisterSmallViews();
  RegisterGearQuestions();
  Answers<TocMagicWeaponOp>::On(
      {VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN,
       VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, VQMAGICWEAPONOPTYPE_ADDCHONGZHU,
       VQMAGICWEAPONOPTYPE_CHUANCHENG},
      OnPartWork);
}
