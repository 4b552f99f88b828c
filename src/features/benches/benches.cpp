#include "features/benches/benches.h"

#include "core/MessageManger.h"
#include "net/Answers.h"
#include "protocol/bag.h"
#include "ui/MyUiManger.h"

using namespace GameServerMessage;

namespace {

// Some requests for changing a part of a treasure have a second use, which differs only in the
// number of parameters. Returns whether this reply is about the second use.
bool IsAboutSecondUse(const TocMagicWeaponOp& reply) {
  switch (reply.opType) {
    case VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN:   // a whole treasure has ascended or was reborn
    case VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU:  // the part was copied
      return reply.params.size() == 1;
    case VQMAGICWEAPONOPTYPE_CHUANCHENG:  // a whole treasure has passed something on
      return reply.params.size() >= 3;
    default:
      return false;
  }
}

// Tells the player the outcome of his work on a part of a treasure.
void OnPartWork(const TocMagicWeaponOp& reply) {
  const bool isAccepted = reply.bSuccess, hadLuck = reply.bDealSuccess;
  if (!isAccepted || IsAboutSecondUse(reply)) return;  // other panels tell him about second uses
  switch (reply.opType) {
    case VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA:
      return MessageManger::Show(hadLuck ? "淬炼成功" : "淬炼失败");
    case VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN:
      // Without parameters, this request resets the enhancement. Otherwise it changes attributes.
      return MessageManger::Show(reply.params.empty() ? "归元成功！" : "改造成功！");
    case VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU:
      return MessageManger::Show("重铸成功！");
    case VQMAGICWEAPONOPTYPE_ADDCHONGZHU:
      return MessageManger::Show("重铸追加成功");
    case VQMAGICWEAPONOPTYPE_CHUANCHENG:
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
