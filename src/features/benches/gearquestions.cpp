// What happens when the player confirms dialogs about equipment. Nothing opens these dialogs yet.

#include "features/benches/benches.h"
#include "player/CharacterData.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/reforging.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr auto On = [](const char* methodName, auto sure) {
  SureDialoguePanel::AddAction(methodName, std::move(sure));
};

int WearerOf(const Question& about) {
  return about.character ? about.character->index : 0;
}

// Returns false for treasures and their parts, which need another type of request.
bool IsEquipment(const InventoryItem& it) {
  return it.invetory->InventoryType == InventoryType::Equip;
}

bool Enhance(const Question& about, CmdEquipOpType equip, CmdMagicWeaponOpType part,
             std::vector<int> args) {
  if (IsEquipment(*about.it))
    Model().CTosEquipOP(WearerOf(about), *about.it, equip, 0, std::move(args));
  else
    Model().CTosMagicWeaponOp(WearerOf(about), *about.it, part, std::move(args));
  return true;
}

bool Reforge(const Question& about) {
  const InventoryItem& it = *about.it;
  if (it.strengthLevel < 30) return Refuse("淬炼等级低于30，资质不够，无法重铸");
  if (it.strengthLevel < it.chongzhuTimes + 30) return Refuse("淬炼等级未满，无法重铸");
  const bool isSecondTier = it.chongzhuTimes >= 10;
  if (isSecondTier && Player().jingjieLevel < GreatRealm::goldenImmortal)
    return Refuse("金仙期方可进行二次重铸！");
  const int most = isSecondTier ? 50 : 40;
  if (it.chongzhuTimes > 19 || it.strengthMax >= most || it.strengthLevel >= most)
    return Refuse("重铸达到上限，无法继续重铸");
  if (Player().GetIsSatisfyNumber(Reforging::Stone(*it.invetory)) <
      Reforging::StonesFor(it.chongzhuTimes))
    return Refuse("材料不够，无法重铸");
  return Enhance(about, VQEQUIPOPPTYPE_CHONGZHU, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, {});
}

}  // namespace

void RegisterGearQuestions() {
  On("equipChongzhu", Reforge);
  On("chongzhuzhuijia", [](const Question& about) {
    Model().CTosSpecialEquipOp(0, *about.it, GearOp::AddAttribute, {});
  });
  On("zhurulinghun", [](const Question& about) {
    if (about.it->fengYinFlag != Seal::Broken) return Refuse("当前装备无法操作");
    Model().CTosSpecialEquipOp(0, *about.it, GearOp::InjectEffect, {});
    return true;
  });
  On("dianhua", [](const Question& about) {
    Model().CTosSpecialEquipOp(0, *about.it, GearOp::Enlighten, {});
  });
  On("fabaofuke", [](const Question& about) {
    if (about.it->invetory->InventoryType == InventoryType::MagicWeaponPart)
      Model().CTosMagicWeaponOp(WearerOf(about), *about.it, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU,
                                {about.parama});
  });
}
