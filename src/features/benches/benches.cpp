#include "features/benches/benches.h"

#include "core/MessageManger.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "ui/MyUiManger.h"

using namespace GameServerMessage;

namespace {

// Returns what to tell the player about this work on a part of a treasure. The server uses some
// types for several kinds of work, and only the number of parameters tells which one it was.
std::string ResultOfPartWork(const TocMagicWeaponOp& reply) {
  constexpr const char* toldByOtherPanel = "";
  const size_t parameters = reply.params.size();
  switch (reply.opType) {
    case VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA:
      return reply.bDealSuccess ? "淬炼成功" : "淬炼失败";  // this work needs luck
    case VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN:
      if (parameters == 1) return toldByOtherPanel;  // a whole treasure has ascended or was reborn
      return parameters == 0 ? "归元成功！" : "改造成功！";
    case VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU:
      if (parameters == 1) return toldByOtherPanel;  // an attribute was copied within the part
      return "重铸成功！";
    case VQMAGICWEAPONOPTYPE_ADDCHONGZHU:
      return "重铸追加成功";
    case VQMAGICWEAPONOPTYPE_CHUANCHENG:
      if (parameters >= 3) return toldByOtherPanel;  // a whole treasure has passed something on
      return "传承成功！";
    default:
      return "";
  }
}

// Closes the panel for inheritances, unless the player has already chosen another part there.
void CloseInheritance(int64_t part) {
  constexpr const char* panel = "EquipChuanChengBg";
  if (IsOnBench(panel, part)) MyUiManger::CloseBtnClick(panel);
}

// Tells the player the result of his work on a part of a treasure.
void OnPartWork(const TocMagicWeaponOp& reply) {
  const std::string result = reply.bSuccess ? ResultOfPartWork(reply) : "";
  if (result.empty()) return;
  const bool isInheritance = reply.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG;
  if (isInheritance) CloseInheritance(reply.chuanChengEquipIndex);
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
