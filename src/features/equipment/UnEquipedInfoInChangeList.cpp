#include "features/equipment/UnEquipedInfoInChangeList.h"

#include "config/cultivationrows.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/itemtexts.h"
#include "player/terms.h"
#include "player/textparts.h"
#include "protocol/gearwork.h"
#include "rules/attackrange.h"
#include "rules/quality.h"
#include "ui/screen.h"

namespace {

// Returns the main attribute of this equipment at its present enhancement level.
std::string BaseProText(const InventoryItem& it) {
  const Inventory& row = *it.invetory;
  if (row.proTypes.empty()) return "";
  const float factor = 1 + itemtext::StrengthRate(it.strengthLevel);
  const auto value = [&](size_t i) {
    return static_cast<int>(factor * static_cast<float>(row.proNums.at(i)));
  };
  constexpr size_t highestAt = 0, lowestAt = 1;  // the places of the range's ends in proNums
  if (HasAttackRange(row)) return fmt::format("攻击：{}-{}", value(lowestAt), value(highestAt));
  const size_t last = row.proTypes.size() - 1;  // the attribute that the piece is known for
  return fmt::format("{} {}", ToolManager::BattleProToString(row.proTypes[last]), value(last));
}

// Returns the random attributes of this equipment for a row in a list, which shows the first six.
// Usually no place is empty (the id 0). If one is, the game's rule is to show only those after it.
std::string ExtraProText(const InventoryItem& it) {
  const size_t count = std::min<size_t>(it.extraProIDs.size(), 6);
  std::string text;
  for (size_t i = 0; i < count; ++i) {
    const PassiveSkillData* row = Tables().passiveSkillData.Find(it.extraProIDs[i]);
    if (!row)
      text.clear();  // begins again after an empty place
    else
      text +=
          fmt::format("{}+{} ", row->desc, itemtext::Value(it.extraProValues.at(i), row->units));
  }
  return text;
}

// Returns the realm of cultivation that is needed to wear this equipment. Its specialFlag says
// whether it is made for a realm or for loose immortals (sanxian).
std::string WearLimit(const Inventory& row) {
  const bool isForRealm = row.specialFlag == 1 || row.specialFlag == 3;
  if (isForRealm) return ToolManager::GetBigJingJieStr(row.jingJieLv) + "期";
  const bool isForLooseImmortals = row.specialFlag == 2 && row.sanxianLv > 0;
  return isForLooseImmortals ? ToolManager::GetNumCN(row.sanxianLv) + "劫散仙" : "无";
}

std::string WornBy(const InventoryItem& it) {
  for (const auto& [hero, character] : Player().characterData)
    if (character->equipInCharacterItemData.contains(it.index))
      return (hero == CharacterData::mainCharacter ? "主角" : character->name) + "佩戴";
  return "已装备";
}

std::string SkillName(int skillPosTypeId) {
  const Skill* skill = Tables().skillData.Find(skillPosTypeId);
  return skill ? skill->name : "";
}

}  // namespace

// Shows one row in a list of equipment: a treasure, a part for one, or a common piece.
void XueJiBtnUI::Show(const InventoryItem& it) {
  equipIcon->SetEquipIconShow(it);
  if (it.isDressed) equipIcon->SetText(WornBy(it));
  if (it.magicWeaponItem)
    ShowTreasure(*it.magicWeaponItem);
  else if (it.magicWeaponPartItem)
    ShowPart(it);
  else
    ShowEquip(it);
  extraProText.SetActive(!extraProText.GetText().empty());
}

// Shows common equipment. As long as it is sealed, its attributes are hidden.
void XueJiBtnUI::ShowEquip(const InventoryItem& it) {
  std::string unused, name;
  ToolManager::SetEquipStr(it, unused, name);
  equipNameText.SetText(name);
  if (it.fengYinFlag == Seal::Closed) {
    powerEquipText.SetText(WearLimit(*it.invetory));
    powerOtherText.SetText("封印中");
    baseProText.SetText("");
    return extraProText.SetText("");
  }
  powerEquipText.SetText("初始装备评分：{}", it.ComputePower());
  powerOtherText.SetText("镶嵌孔数量：{}", it.holes);
  baseProText.SetText(BaseProText(it));
  std::string extras = ExtraProText(it);
  if (const PassiveSkillData* divine = Tables().passiveSkillData.Find(it.invetory->specialSkill)) {
    if (!extras.empty()) extras += "\n";
    extras += TextManager::SetQualityColor(fmt::format("神技 {}：{}", divine->name, divine->desc),
                                           divine->quality);
  }
  extraProText.SetText(extras);
}

// Shows a treasure with its attributes, its skill, and what the player needs to wear it.
void XueJiBtnUI::ShowTreasure(const MagicWeaopnItem& treasure) {
  const MagicWeapon& row = *treasure.magicWeapon;
  const TreasureProperties stats = treasure.NowProArray();
  const JingJieData* realm = Tables().jingJieData.Find(row.requiredJingejieLv);
  const std::string name = fmt::format("Lv{} {}", treasure.lv, row.name);
  equipNameText.SetText(TextManager::SetQualityColor(name, Quality::Orange));
  const std::string attributes = fmt::format("基础属性：攻击+{} 防御+{}\n气血+{} 真元+{}", stats[0],
                                             stats[1], stats[2], stats[3]);
  constexpr int small = 18;  // so that two attributes fit into a line
  powerEquipText.SetText(TextManager::SetSize(attributes, small));
  powerOtherText.SetText("法宝技能：{} {}级", SkillName(row.skillPosTypeId),
                         treasure.magicSkillLocalLevel);
  baseProText.SetText("法宝成长度：{}", treasure.exp);
  extraProText.SetText("所需条件：{}、{}级", realm ? realm->name : "无", row.requiredLv);
}

// Shows a part that improves one treasure.
void XueJiBtnUI::ShowPart(const InventoryItem& it) {
  const MagicWeaponPart& row = *it.magicWeaponPartItem->magicweaponPart;
  const MagicWeapon* treasure = Tables().magicWeapon.Find(row.magicWeaponID);
  const std::string strength = it.strengthLevel >= 1 ? fmt::format(" +{}", it.strengthLevel) : "";
  equipNameText.SetText(TextManager::SetQualityColor(row.name + strength, it.invetory->quality));
  powerEquipText.SetText("基础属性：{}+{}", ToolManager::BattleProToString(row.battleType),
                         row.proValue);
  powerOtherText.SetText("穿戴效果：{}+1级", treasure ? SkillName(treasure->skillPosTypeId) : "");
  baseProText.SetText("所属法宝：{}", treasure ? treasure->name : "");
  extraProText.SetText("所需等级：{}", row.requiredLv);
}

void UnEquipedInfoInChangeList::Show(const Shared<InventoryItem>& piece,
                                     const Callback<const InventoryItem&>& onChoose) {
  it = piece;
  chosen = onChoose;
  summary->Show(*it);
}
