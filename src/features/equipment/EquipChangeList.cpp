#include "features/equipment/EquipChangeList.h"

#include <algorithm>
#include <functional>
#include <span>

#include "config/csvmanager.h"
#include "config/cultivation.h"
#include "config/enhancement.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"

namespace {

std::string BaseProText(const InventoryItem& it) {
  const Inventory& row = *it.invetory;
  const StrongData* strong = CsvManager::_instance->strongData.Find(it.strengthLevel);
  const float factor =
      1 + (it.strengthLevel >= 1 && strong ? static_cast<float>(strong->proRate) / 10000 : 0);
  const auto value = [&](size_t i) {
    return static_cast<int>(factor * static_cast<float>(row.proNums.at(i)));
  };
  if (row.proTypes.empty()) return "";
  if (row.proNums.size() > 1 &&
      (row.proTypes[0] == BattleInfoType::AtkMax || row.proTypes[0] == BattleInfoType::AtkMin))
    return fmt::format("攻击：{}-{}", value(1), value(0));
  const size_t last = row.proTypes.size() - 1;
  return fmt::format("{} {}", ToolManager::BattleProToString(row.proTypes[last]), value(last));
}

std::string ExtraProText(const InventoryItem& it) {
  constexpr size_t most = 6;
  std::string text;
  for (size_t i = 0; i < std::min(most, it.extraProIDs.size()); ++i) {
    const PassiveSkillData* row = CsvManager::_instance->passiveSkillData.Find(it.extraProIDs[i]);
    if (!row) {
      text.clear();
      continue;
    }
    const int value = it.extraProValues.at(i);
    text += row->units >= 2 ? fmt::format("{}+{:g}% ", row->desc, double(value) / row->units * 100)
                            : fmt::format("{}+{} ", row->desc, value);
  }
  return text;
}

std::string SkillName(int skillPosTypeId) {
  const Skill* skill = CsvManager::_instance->skillData.Find(skillPosTypeId);
  return skill ? skill->name : "";
}

}  // namespace

void EquipSummary::Show(const InventoryItem& it) {
  equipIcon.Show(it);
  if (it.magicWeaponItem)
    ShowTreasure(*it.magicWeaponItem);
  else if (it.magicWeaponPartItem)
    ShowPart(it);
  else
    ShowEquip(it);
  extraProText.SetActive(!extraProText.GetText().empty());
}

void EquipSummary::ShowEquip(const InventoryItem& it) {
  std::string limit, name;
  ToolManager::SetEquipStr(it, limit, name);
  equipNameText.SetText(name);
  powerEquipText.SetText("初始装备评分：{}", it.ComputePower());
  powerOtherText.SetText("镶嵌孔数量：{}", it.holes);
  baseProText.SetText(BaseProText(it));
  extraProText.SetText(ExtraProText(it));
}

void EquipSummary::ShowTreasure(const MagicWeaopnItem& treasure) {
  const MagicWeapon& row = *treasure.magicWeapon;
  const TreasureProperties stats = treasure.NowProArray();
  const JingJieData* realm = CsvManager::_instance->jingJieData.Find(row.requiredJingejieLv);
  equipNameText.SetText(
      TextManager::SetQualityColor(fmt::format("Lv{} {}", treasure.lv, row.name), 5));
  powerEquipText.SetText("基础属性：攻击+{} 防御+{}\n气血+{} 真元+{}", stats[0], stats[1], stats[2],
                         stats[3]);
  powerOtherText.SetText("法宝技能：{} {}级", SkillName(row.skillPosTypeId),
                         treasure.magicSkillLocalLevel);
  baseProText.SetText("法宝成长度：{}", treasure.exp);
  extraProText.SetText("所需条件：{}、{}级", realm ? realm->name : "无", row.requiredLv);
}

void EquipSummary::ShowPart(const InventoryItem& it) {
  const MagicWeaponPart& row = *it.magicWeaponPartItem->magicweaponPart;
  const MagicWeapon* treasure = CsvManager::_instance->magicWeapon.Find(row.magicWeaponID);
  const std::string strength = it.strengthLevel >= 1 ? fmt::format(" +{}", it.strengthLevel) : "";
  equipNameText.SetText(TextManager::SetQualityColor(row.name + strength, 1));
  powerEquipText.SetText("基础属性：{}+{}", ToolManager::BattleProToString(row.battleType),
                         row.proValue);
  powerOtherText.SetText("穿戴效果：{}+1级", treasure ? SkillName(treasure->skillPosTypeId) : "");
  baseProText.SetText("所属法宝：{}", treasure ? treasure->name : "");
  extraProText.SetText("所需等级：{}", row.requiredLv);
}

void EquipChangeList::UnEquipedInfoInChangeList::Show(const Shared<InventoryItem>& piece) {
  it = piece;
  summary->Show(*it);
}

void EquipChangeList::UnEquipedInfoInChangeList::OnEquipBtnClick() {
  EquipChangeList::Instance().Wear(*it);
}

void EquipChangeList::OnCreate() {
  Notifier::Reg(PlayerChange::Bag, {this, &EquipChangeList::Refresh});
}

void EquipChangeList::Refresh() {
  if (IsShown()) UpdateShow();
}

void EquipChangeList::Show(EquipType place, const Shared<CharacterData>& wearer) {
  type = place;
  character = wearer;
  page = 0;
  rows.ScrollToTop();
  OlderPanel::Show();
}

void EquipChangeList::UpdateShow() {
  if (!character) return Hide();
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  itemList = player.GetCanEquipItemList(type, character.get());
  // A divine weapon takes the place of a common one.
  if (type == EquipType::Shenbing)
    std::ranges::copy(player.GetCanEquipItemList(EquipType::Weapon, character.get()),
                      std::back_inserter(itemList));
  const bool isTreasure = type >= EquipType::MagicWeapon && type <= EquipType::MagicWeaponPart02;
  std::ranges::stable_sort(itemList, std::greater(), [=](const auto& it) {
    return isTreasure ? it->invetory->orderIndex : it->ComputePower();
  });

  const Shared<InventoryItem>* worn = character->SlotOf(type);
  const bool hasWorn = worn && *worn;
  equipShow.SetActive(hasWorn);
  noEquipText.SetActive(!hasWorn);
  noEquipText.SetText("尚未装备");
  if (hasWorn) equipShow->Show(**worn);

  page = std::min(page, itemList.empty() ? 0 : (itemList.size() - 1) / perPage);
  const std::span rest = std::span(itemList).subspan(page * perPage);
  rows.Fill(rest.first(std::min(perPage, rest.size())), &UnEquipedInfoInChangeList::Show);
  const bool hasPages = itemList.size() > perPage;
  lastBtn.SetActive(hasPages);
  nextBtn.SetActive(hasPages);
  pageText.SetText(hasPages ? fmt::format("第{}页", page + 1) : "");
}

void EquipChangeList::OnLastBtnClick() {
  if (page == 0) return;
  --page;
  rows.ScrollToTop();
  UpdateShow();
}

void EquipChangeList::OnNextBtnClick() {
  if ((page + 1) * perPage >= itemList.size()) return MessageManger::Show("已经是最后一页");
  ++page;
  rows.ScrollToTop();
  UpdateShow();
}

// Why the character can't wear it; empty when he can.
std::string_view EquipChangeList::Obstacle(const InventoryItem& it) const {
  const Inventory& row = *it.invetory;
  if (it.magicWeaponItem) {
    const MagicWeapon& treasure = *it.magicWeaponItem->magicWeapon;
    if (character->lv < treasure.requiredLv) return "等级不足，无法装备";
    const int realm = PlayerInfoForSocket::_instance->jingjieLevel;
    return realm < treasure.requiredJingejieLv ? "境界不足，无法装备" : "";
  }
  if (it.magicWeaponPartItem)
    return character->lv < it.magicWeaponPartItem->magicweaponPart->requiredLv
               ? "等级不足，无法装备"
               : "";
  const bool isOfThirdRebirth =
      row.EquipType == EquipType::Shenbing && row.id >= 3'300'000 && row.id <= 3'366'150;
  if (isOfThirdRebirth && character->zhuanshengLv < 3) return "道侣三转方可佩戴";
  return row.lv > character->lv + 10 ? "无法装备超过角色等级10级的装备" : "";
}

void EquipChangeList::Wear(const InventoryItem& it) {
  if (const std::string_view why = Obstacle(it); !why.empty()) return MessageManger::Show(why);
  LogicModel& model = *LogicModel::Instance;
  const int place = static_cast<int>(it.invetory->EquipType);
  Hide();
  if (it.invetory->InventoryType != InventoryType::Equip)
    return model.CTosCharMagicWeapon(character->index, it.index, true, place);
  model.CTosCharEquip(it.index, character->index, true, place);
  PlayerInfoForSocket::_instance->CheckSendYinDaoStep(2);
}
