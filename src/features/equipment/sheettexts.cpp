/*
 * Builds the texts that describe equipment, treasures and their parts, from the item or its table
 * row and the current player's level and realm. Need turns an unmet requirement red, and the fact
 * functions send their level and realm lines through it. TreasureName falls back to PartName, so
 * it accepts both kinds of item. Nothing is kept between calls.
 */
#include "features/equipment/sheettexts.h"

#include "config/cultivationrows.h"
#include "config/magicweapon.h"
#include "core/TextManager.h"
#include "engine/Text.h"
#include "player/CharacterData.h"
#include "rules/quality.h"
#include "ui/screen.h"

namespace {

std::string Need(const std::string& what, bool isMet) {
  return isMet ? what : TextManager::SetRedColor(what);
}

// While there is no main character yet, the requirement counts as unmet and is red.
std::string NeedLevel(int level) {
  const auto& reader = Player().character01;
  return Need(fmt::format("等级要求：{}", level), reader && reader->lv >= level);
}

// Returns the property that grows when the player refines the treasure, or 未知 (unknown).
std::string Direction(const MagicWeaopnItem* owned) {
  // The index counts from 1 while PropertyName counts from 0: 1 gives 攻击, and 0 or no owner's data
  // gives 未知.
  const int index = owned ? owned->xiangxingIndex : 0;
  if (index < 1) return "未知";
  return TextManager::SetColor(PropertyName(size_t(index) - 1), ColorMySelf::Orange);
}

}  // namespace

// Returns the enhancement level with its limit, such as 3/12. A level above the limit is dark.
std::string GetStrongMaxText(const InventoryItem& it) {
  // Tested before the zero limit, so level 2 with limit 0 reads 2/0 and not 不可强化.
  if (it.strengthLevel > it.strengthMax)
    return TextManager::SetColor(std::to_string(it.strengthLevel), ColorMySelf::Dark) +
           fmt::format("/{}", it.strengthMax);
  if (it.strengthMax == 0) return TextManager::SetRedColor("不可强化");
  return TextManager::SetQualityColor(fmt::format("{}/{}", it.strengthLevel, it.strengthMax),
                                      Quality::White);
}

std::string GetHolesText(const InventoryItem& it) {
  if (it.holes == 0) return TextManager::SetRedColor("不可镶嵌");
  // A gem id of 0 marks an empty hole: ids 5, 0, 7 in three holes give 2/3.
  const auto filled = std::ranges::count_if(it.holeIDs, [](int gem) { return gem != 0; });
  return TextManager::SetQualityColor(fmt::format("{}/{}", filled, it.holes), Quality::White);
}

std::string_view PropertyName(size_t property) {
  constexpr std::string_view names[] = {"攻击",     "防御",     "气血",     "真元",    "眩晕抗性",
                                        "虚弱抗性", "魅惑抗性", "昏睡抗性", "禁法抗性"};
  return property < std::size(names) ? names[property] : "";
}

// At specialSkillLv 1 the name gets 真· with Stars(0), at 3 with Stars(2).
std::string TreasureName(const InventoryItem& it) {
  if (!it.magicWeaponItem) return PartName(it);
  if (it.specialSkillLv < 1) return it.invetory->name;
  return TextManager::SetQualityColor(
      "真·" + it.invetory->name + TextManager::Stars(it.specialSkillLv - 1), Quality::Gold);
}

// Returns the facts about a treasure. `owned` is nullptr if it belongs to nobody yet.
std::vector<std::string> TreasureFacts(const Inventory& kind, const MagicWeaopnItem* owned) {
  // `kind` must have a magicWeapon row, as it is dereferenced unchecked. WithBinding inserts its
  // line behind the first fact, so the owner has to stay in front.
  constexpr std::string_view grades[] = {"垃圾", "宝器", "仙品", "神品", "天品"};
  const MagicWeapon& row = *kind.magicWeapon;
  const JingJieData* realm = Tables().jingJieData.Find(row.requiredJingejieLv);
  std::vector<std::string> facts{"法宝主人：" + (owned ? PlainText(owned->playerName) : "未认主"),
                                 fmt::format("法宝等级：{}", owned ? owned->lv : 1),
                                 fmt::format("当前成长度：{}", owned ? owned->exp : 0),
                                 NeedLevel(row.requiredLv),
                                 Need("境界要求：" + (realm ? realm->name : "无"),
                                      Player().jingjieLevel >= row.requiredJingejieLv),
                                 "血炼方向：" + Direction(owned),
                                 fmt::format("售价：{}", kind.salePrice)};
  // Qualities count from 1, so 5 is 天品. For a value outside 1 to 5 the line is left out.
  if (row.quality >= 1 && row.quality <= std::ssize(grades))
    facts.push_back(fmt::format("法宝品质：{}", grades[row.quality - 1]));
  return facts;
}

std::string PartName(const InventoryItem& it) {
  if (it.strengthLevel < 1) return it.invetory->name;
  return TextManager::SetQualityColor(
      fmt::format("{}（淬炼+{}）", it.invetory->name, it.strengthLevel), Quality::Green);
}

// `kind` must have a magicWeaponPart row. Any `pos` other than 1 counts as a manual.
std::vector<std::string> PartFacts(const Inventory& kind) {
  const MagicWeaponPart& part = *kind.magicWeaponPart;
  return {part.pos == 1 ? "法宝辅件" : "法宝秘笈", NeedLevel(part.requiredLv),
          fmt::format("售价：{}", kind.salePrice)};
}
