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

// Returns why the player can't reforge this equipment now, or an empty text. Its enhancement level
// must have reached a limit, which is 30 and rises by 1 with each reforging. Everybody can reforge
// a piece ten times, and golden immortals ten more times.
std::string WhyNoReforging(const InventoryItem& it) {
  using namespace Reforging;
  const int level = it.strengthLevel, times = it.chongzhuTimes;
  if (level < fullEnhancementCap) return "淬炼等级低于30，资质不够，无法重铸";
  if (level < LeastLevel(times)) return "淬炼等级未满，无法重铸";
  const bool isInFirstTen = times < timesPerStage;
  if (!isInFirstTen && Player().jingjieLevel < GreatRealm::goldenImmortal)
    return "金仙期方可进行二次重铸！";
  const int highestLimit = fullEnhancementCap + (isInFirstTen ? 1 : 2) * timesPerStage;
  const bool hasHighestLimit = it.strengthMax >= highestLimit || level >= highestLimit;
  if (hasHighestLimit) return "重铸达到上限，无法继续重铸";
  const int ownStones = Player().GetIsSatisfyNumber(Stone(*it.invetory));
  return ownStones < StonesFor(times) ? "材料不够，无法重铸" : "";
}

}  // namespace

// Registers what happens when the player agrees to one of these questions. Then the dialog closes,
// unless the function returns false.
void RegisterGearQuestions() {
  On("equipChongzhu", [](const Question& about) {
    const std::string obstacle = WhyNoReforging(*about.it);
    if (!obstacle.empty()) return Refuse(obstacle);
    AskWork({about.it, about.character}, VQEQUIPOPPTYPE_CHONGZHU,
            VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU);
    return true;
  });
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
