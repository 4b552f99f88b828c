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

// Returns whether reforging can't raise the item's enhancement limit further. The first ten times
// raise it from 30 to 40, and the next ten to 50.
bool HasHighestLimit(const InventoryItem& it) {
  const int stages = it.chongzhuTimes < Reforging::timesPerStage ? 1 : 2;
  const int highest = fullEnhancementCap + stages * Reforging::timesPerStage;
  // strengthMax tells the limit of equipment. For a treasure's part, only the reached level does.
  return it.strengthMax >= highest || it.strengthLevel >= highest;
}

// Returns why the player can't reforge this item now, or "". For the first reforging, it must be
// enhanced to level 30, and for each later one to 1 level more, until its limit can't rise further.
std::string WhyNoReforging(const InventoryItem& it) {
  using namespace Reforging;
  const int level = it.strengthLevel, times = it.chongzhuTimes;
  if (level < fullEnhancementCap)  // too low even for the first reforging
    return fmt::format("淬炼等级低于{}，资质不够，无法重铸", fullEnhancementCap);
  if (level < LeastLevel(times)) return "淬炼等级未满，无法重铸";
  if (times >= timesPerStage && Player().jingjieLevel < GreatRealm::goldenImmortal)
    return "金仙期方可进行二次重铸！";
  if (HasHighestLimit(it)) return "重铸达到上限，无法继续重铸";
  const int ownStones = Player().GetIsSatisfyNumber(Stone(*it.invetory));
  return ownStones < StonesFor(times) ? "材料不够，无法重铸" : "";
}

// A part of a treasure can have two hidden attributes. Copies one of them over the other.
void CopyAttribute(const Question& about) {
  if (!IsPart(*about.it->invetory)) return;
  const int copied = about.parama;  // 1 or 2; without this parameter, the part would be reforged
  Model().CTosMagicWeaponOp(WearerOf(about), *about.it, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU,
                            {copied});
}

}  // namespace

// Registers what OK does in these dialogs. It also closes them, unless the function returns false.
void RegisterGearQuestions() {
  On("equipChongzhu", [](const Question& about) {
    if (const std::string why = WhyNoReforging(*about.it); !why.empty()) return Refuse(why);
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
  On("fabaofuke", CopyAttribute);
}
