// Translates words and numbers in the offline version's tables to enum values and texts.
#include "config/columns.h"
#include "config/menpai.h"
#include "spare/localdb/PlayerInfoManager.h"

BattleInfoType PlayerInfoManager::ProType(int id) {
  using enum BattleInfoType;
  // The first two ranges hold 6 + 35 = 41 ids, as many as BattleProToString has entries in its
  // first table.
  return config::FromNumber(
      id, {{1, 6, Str}, {100, 134, Speed}, {201, 205, XuanyunKangxing}, {211, 215, XuanyunValue}},
      None);
}

// Returns the Chinese name of a stat. Hp and HpMax have the same, and so have Magic and MagicMax.
std::string PlayerInfoManager::BattleProToString(BattleInfoType type) {
  static constexpr const char* names[] = {
      "臂力",   "身法",     "内息",         "体魄",         "经脉",         "罡气",
      "速度",   "攻击上限", "攻击下限",     "防御",         "法抗",         "气血",
      "气血",   "暴击率",   "抗暴率",       "爆伤增加",     "爆伤减免",     "命中率",
      "闪避率", "荆棘",     "格挡值",       "格挡率",       "物免",         "法免",
      "穿透",   "气血回复", "吸血",         "击杀气血回复", "击中气血回复", "气血药剂加成",
      "真元",   "真元",     "真元回复",     "击杀真元回复", "击中真元回复", "真元药剂加成",
      "福缘",   "经验加成", "击杀经验增加", "金币加成",     "击杀金币增加"};
  // Stops the build if the table and the enum differ in length up to KillCoinAdd. A wrong order of
  // names still compiles.
  static_assert(std::size(names) == size_t(BattleInfoType::KillCoinAdd) + 1);
  static constexpr const char* lastNames[] = {"眩晕抗性", "虚弱抗性", "魅惑抗性", "昏睡抗性",
                                              "禁法抗性", "眩晕能力", "虚弱能力", "魅惑能力",
                                              "昏睡能力", "禁法能力", "所有",     "无"};
  const size_t number = size_t(type), last = size_t(BattleInfoType::XuanyunKangxing);
  if (number < std::size(names)) return names[number];
  // The test against `last` must come first, because the unsigned subtraction would wrap around
  // below it. Numbers between the two tables or past the second give an empty text.
  return number >= last && number - last < std::size(lastNames) ? lastNames[number - last] : "";
}

MenpaiJoinType PlayerInfoManager::GetMenpaiJoinTypeFromString(std::string_view input) {
  return config::FromCode<MenpaiJoinType>(input, {{1, 18, MenpaiJoinType::Level}});
}

int PlayerInfoManager::EquipIndex(EquipType type) {
  // Shenbing gets 1 whatever its number in the enum is, so it is tested before the range.
  if (type == EquipType::Shenbing) return 1;
  return type >= EquipType::Weapon && type <= EquipType::MagicWeaponPart02 ? int(type) + 1 : 0;
}

std::string PlayerInfoManager::NumShow(int64_t num) {
  // 123,456,789 becomes "1.23亿".
  if (num >= 100'000'000) return fmt::format("{:.2f}亿", double(num) / 100'000'000);
  // The integer division drops the rest: 159,999 becomes "15万", while 99,999 keeps all its digits,
  // as do negative numbers.
  return num >= 100'000 ? fmt::format("{}万", num / 10'000) : std::to_string(num);
}

std::string PlayerInfoManager::GetSexIndexIconName() const {
  // Outfit 1 overrides the icon that sexIndex would select.
  return equipShizhuangIndex == 1 ? "pifutouxiang01" : GetSexIndexIconName(sexIndex);
}

std::string PlayerInfoManager::GetSexIndexIconName(int sexIndex) {
  constexpr const char* icons[] = {"headIcon6", "headIcon5", "combatphoto25"};
  // std::ssize is signed, so it compares cleanly with an int. Other indexes give an empty name.
  return sexIndex >= 0 && sexIndex < std::ssize(icons) ? icons[sexIndex] : "";
}
