/*
 * Turns stats, equipment places and gains into Chinese display texts, and gives the scale of a
 * stat. A number from a table first becomes a BattleInfoType through ProType, and that value then
 * selects a name or a percent unit. The functions keep no state, and those that return text give
 * an empty string for a value that has none.
 */
#include <fmt/core.h>

#include "config/stats.h"
#include "core/ToolManager.h"
#include "protocol/role.h"

using namespace GameServerMessage;

BattleInfoType ToolManager::ProType(int id) {
  // The leading :: selects the free function. Without it, the name would mean this method, which
  // would call itself without end.
  return ::ProType(id);
}

// Returns the name of an attribute.
std::string ToolManager::BattleProToString(BattleInfoType type) {
  // The value of an enumerator is its index here, so a new enumerator needs its name at the same
  // place.
  constexpr const char* names[] = {
      // in the order of BattleInfoType
      "臂力",       "身法",       "内息",         "体魄",         "经脉",         "罡气",
      "速度",       "攻击上限",   "攻击下限",     "防御",         "法抗",         "气血",
      "气血",       "暴击等级",   "抗暴等级",     "爆伤增加",     "爆伤减免",     "命中等级",
      "闪避等级",   "荆棘",       "格挡值",       "格挡率",       "物免",         "法免",
      "穿透",       "气血回复",   "吸血",         "击杀气血回复", "击中气血回复", "气血药剂加成",
      "真元",       "真元",       "真元回复",     "击杀真元回复", "击中真元回复", "真元药剂加成",
      "福缘",       "经验加成",   "击杀经验增加", "金币加成",     "击杀金币增加", "反击率",
      "仙元力上限", "仙元力回复", "仙元力",       "金攻击",       "木攻击",       "水攻击",
      "火攻击",     "土攻击",     "金防御",       "木防御",       "水防御",       "火防御",
      "土防御",     "眩晕抗性",   "虚弱抗性",     "魅惑抗性",     "昏睡抗性",     "禁法抗性",
      "眩晕能力",   "虚弱能力",   "魅惑能力",     "昏睡能力",     "禁法能力",     "所有"};
  // Catches a missing or surplus name when compiling, but not two swapped ones. It relies on None
  // following the last named enumerator.
  static_assert(std::size(names) == size_t(BattleInfoType::None));
  const auto place = size_t(type);
  // None is one past the last index, so it gives "", as larger values do.
  return place < std::size(names) ? names[place] : "";
}

// Each piece of equipment has a place for one of the souls that live in a body. Returns its name.
std::string ToolManager::EquipTypeProToString(EquipType type) {
  switch (type) {
    using enum EquipType;
    case Weapon:
      return "天魂";
    case Ring:
      return "阴魂";
    case Bracelet:
      return "雀阴";
    case Necklace:
      return "地魂";
    case Cloth:
      return "伏矢";
    case Trousers:
      return "除秽";
    case Shoes:
      return "非毒";
    case Helm:
      return "吞贼";
    case Shenbing:
      return "尸狗";
    default:
      return "";
  }
}

// Returns which value of a stat means 100 %, or 1 for stats that aren't percentages.
int ToolManager::GetProPercentUnit(BattleInfoType type) {
  // For example, a BlockRate of 250 is 250 / 1000 = 25 %, while dividing by a unit of 1 leaves a
  // stat as it is.
  switch (type) {
    using enum BattleInfoType;
    case CritDamageUp:
    case CritDamageDown:
    case Thorns:
    case BlockRate:
    case PhysicalDamageDown:
    case MagicDamageDown:
    case DamageDeepen:
    case ExpUp:
    case CoinUp:
    case FanJiRate:
      return 1000;
    default:
      return 1;
  }
}

// Names a gain, such as 金钱+100. Returns "" if the player has gained nothing of this type.
std::string ToolManager::GetCmdPropTypeAndValue(CmdPropType type, const ActorProps& props) {
  // Losses give "" just as zero does: 0 and -5 both fail the test, and 1 is the smallest gain that
  // gets a text.
  const auto gain = [](const char* label, int64_t value) {
    return value >= 1 ? fmt::format("{}+{}", label, value) : "";
  };
  switch (type) {
    case VQPROPTYPE_EXP:
      return gain("阅历", props.Exp);
    case VQPROPTYPE_MONEY:
      return gain("金钱", props.Coin);
    case VQPROPTYPE_GONGXIAN:
      return gain("门派贡献", props.MenpaiGongxian);
    case VQPROPTYPE_XIUWEI:
      return gain("修为", props.JingjieCurrentXiuwei);
    case VQPROPTYPE_DIAMOND:
      return gain("灵石", props.Diamond);
    case VQPROPTYPE_LIANHUAVALUE:
      return gain("炼化值", props.LianhuaValue);
    case VQPROPTYPE_XIAYIVALUE:
      return gain("侠义值", props.XiayiValue);
    case VQPROPTYPE_MINGSHENGVALUE:
      return gain("名声值", props.MingshengValue);
    case VQPROPTYPE_ZHANHUN:
      return gain("战魂", props.ZhanHun);
    case VQPROPTYPE_WENCAIVALUE:
      return gain("文采值", props.WencaiValue);
    case VQPROPTYPE_JIYUANVALUE:
      return gain("机缘", props.Jiyuan);
    case VQPROPTYPE_MENPAIWEIWANG:
      return gain("门派威望", props.MenpaiWeiwang);
    default:
      return "";
  }
}
