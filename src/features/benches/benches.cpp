#include "features/benches/benches.h"

#include "core/MessageManger.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "ui/MyUiManger.h"

using namespace GameServerMessage;

namespace {

// Tells the player the outcome of his work on a part of a treasure. Whole treasures use some of the
// same requests, with other numbers of parameters. Their own panels tell him about those.
void OnPartWork(const TocMagicWeaponOp& reply) {
  if (!reply.bSuccess) return;
  switch (reply.opType) {
    case VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA:
      return MessageManger::Show(reply.bDealSuccess ? "淬炼成功" : "淬炼失败");
    case VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN:
      if (reply.params.size() == 1) return;  // a whole treasure has ascended or was reborn
      return MessageManger::Show(reply.params.empty() ? "归元成功！" : "改造成功！");
    case VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU:
      if (reply.params.size() == 1) return;  // the part was copied
      return MessageManger::Show("重铸成功！");
    case VQMAGICWEAPONOPTYPE_ADDCHONGZHU:
      return MessageManger::Show("重铸追加成功");
    case VQMAGICWEAPONOPTYPE_CHUANCHENG:
      if (reply.params.size() >= 3) return;  // a whole treasure, not a part
      if (const char* panel = "EquipChuanChengBg"; IsOnBench(panel, reply.chuanChengEquipIndex))
        MyUiManger::CloseBtnClick(panel);
      return MessageManger::Show("传承成功！");
    default:
      return;
  }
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
