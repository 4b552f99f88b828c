// What happens when the player confirms dialogs about equipment. Nothing opens these dialogs yet.

#include "features/benches/Bench.h"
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

// Raises the enhancement limit of equipment by 1, from fullEnhancementCap on. The first ten times
// are open to everybody, the next ten to golden immortals. Returns false if the player can't do it
// now.
bool Reforge(const Question& about) {
  using namespace Reforging;
  const InventoryItem& it = *about.it;
  const int level = it.strengthLevel, times = it.chongzhuTimes;
  if (level < fullEnhancementCap) return Refuse("淬炼等级低于30，资质不够，无法重铸");
  if (level < LeastLevel(times)) return Refuse("淬炼等级未满，无法重铸");
  const bool isSecondTier = times >= timesPerStage;
  if (isSecondTier && Player().jingjieLevel < GreatRealm::goldenImmortal)
    return Refuse("金仙期方可进行二次重铸！");
  const int highestLimit = fullEnhancementCap + timesPerStage * (isSecondTier ? 2 : 1);
  const bool isAtLimit = it.strengthMax >= highestLimit || level >= highestLimit;
  if (times >= 2 * timesPerStage || isAtLimit) return Refuse("重铸达到上限，无法继续重铸");
  if (Player().GetIsSatisfyNumber(Stone(*it.invetory)) < StonesFor(times))
    return Refuse("材料不够，无法重铸");
  AskWork({about.it, about.character}, VQEQUIPOPPTYPE_CHONGZHU,
          VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU);
  return true;
}

}  // namespace

// Registers what happens when the player agrees to one of these questions. Then the dialog closes,
// unless the function returns false.
void RegisterGearQuestions() {
  On("equipChongzhu", Reforge);
  On("chongzhuzhuijia", [](const Question& about) {
    Model().CTosSpecialEquipOp(WearerOf(about), *about.it, GearOp::AddAttribute, {});
  });
  On("zhurulinghun", [](const Question& about) {
    if (about.it->fengYinFlag != Seal::Broken) return Refuse("当前装备无法操作");
    Model().CTosSpecialEquipOp(WearerOf(about), *about.it, GearOp::InjectEffect, {});
    return true;
  });
  On("dianhua", [](const Question& about) {
    Model().CTosSpecialEquipOp(WearerOf(about), *about.it, GearOp::Enlighten, {});
  });
  // Copies an attribute within a part of a treasure. Other items have none to copy.
  On("fabaofuke", [](const Question& about) {
    if (about.it->invetory->InventoryType == InventoryType::MagicWeaponPart)
      Model().CTosMagicWeaponOp(WearerOf(about), *about.it, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU,
                                {about.parama});
  });
}
