#include "features/combat/rewardtexts.h"

#include <fmt/ranges.h>
#include <tsl/ordered_map.h>

#include "config/item.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "player/CharacterData.h"
#include "player/records/MagicWeaopnItem.h"
#include "player/sales.h"
#include "protocol/dungeon.h"
#include "ui/screen.h"

using enum ColorMySelf;

namespace {

std::string Gain(const char* what, int64_t value, ColorMySelf color) {
  return TextManager::SetColor(fmt::format("{} +{}", what, value), color);
}

std::string GainIfAny(const char* what, int64_t value, ColorMySelf color) {
  return value > 0 ? Gain(what, value, color) : "";
}

// The colour shows whether the player gets less than three points, three, or more.
std::string CultivationGain(int64_t points) {
  return Gain("修为", points, points > 3 ? Red : points == 3 ? Battle_Green : Dark);
}

std::string Join(std::vector<std::string> parts) {
  std::erase(parts, "");
  return fmt::format("{}", fmt::join(parts, "，"));
}

std::string NameOf(const Inventory& row) {
  return TextManager::SetQualityColor(row.name, row.quality);
}

// Returns how much the party's treasures grow by this fight, if the main character has one.
int GrowthOfTreasures(const GameServerMessage::TocFightReward& reward) {
  const CombatPoint* point = Tables().combatPoint.Find(reward.combatpointID);
  const auto& hero = Player().character01;
  return point && hero && hero->magicWeaponItem ? point->magicExp : 0;
}

}  // namespace

// Returns a text with what a fight has brought, except for items.
std::string ToolManager::GetRewardSourceStr(const GameServerMessage::TocFightReward& reward) {
  using namespace GameServerMessage;
  const ActorProps props = reward.props ? *reward.props : ActorProps{};
  const auto& kinds = props.propTypes;  // what this fight can bring, even if it is 0 this time
  const auto brings = [&](CmdPropType kind) { return std::ranges::count(kinds, kind) > 0; };
  std::vector gains{GainIfAny("经验", reward.charExp1, Battle_Green)};
  const auto add = [&](CmdPropType type, const std::string& gain) {
    if (brings(type)) gains.push_back(gain);
  };
  add(VQPROPTYPE_MONEY, Gain("金钱", props.Coin, Battle_Green));
  add(VQPROPTYPE_XIAYIVALUE, Gain("侠义值", props.XiayiValue, Battle_Green));
  add(VQPROPTYPE_XIUWEI, CultivationGain(props.JingjieCurrentXiuwei));
  add(VQPROPTYPE_EXP, GainIfAny("阅历", props.Exp, SkyBlue));
  add(VQPROPTYPE_JIYUANVALUE, Gain("机缘", props.Jiyuan, Battle_Green));
  gains.push_back(GainIfAny("炼狱积分", reward.lianyujifen, Battle_Green));
  std::string text = Join(gains);

  // With each point of contribution to his sect, the player also gets a point of prestige.
  if (brings(VQPROPTYPE_GONGXIAN) && props.MenpaiGongxian > 0)
    text += "\n" + Join({Gain("门派贡献", props.MenpaiGongxian, Blue),
                         Gain("门派威望", props.MenpaiGongxian, Blue)});
  if (const int growth = GrowthOfTreasures(reward); growth > 0)
    text += "\n" + Gain("法宝成长度", growth, Battle_Pink);
  return text;
}

void GrowTreasures(const GameServerMessage::TocFightReward& reward) {
  const int growth = GrowthOfTreasures(reward);
  for (const auto& character : {Player().character01, Player().character02, Player().character03})
    if (character && character->magicWeaponItem && character->magicWeaponItem->magicWeaponItem)
      character->magicWeaponItem->magicWeaponItem->exp += growth;
}

// Returns a text with what a player gets for taking part in a fight, even if it is lost.
std::string TakingPartStr(const GameServerMessage::TocFightReward& reward) {
  return Join({GainIfAny("经验", reward.charExp1, SkyBlue),
               GainIfAny("金钱", reward.extraCoin, SkyBlue),
               GainIfAny("侠义值", reward.xiayivalue, SkyBlue),
               GainIfAny("门派贡献", reward.menpaiGongxian, SkyBlue),
               GainIfAny("战魂", reward.props ? reward.props->ZhanHun : 0, SkyBlue),
               GainIfAny("修为", reward.extraXiuWei, Red)});
}

// Returns a line for each kind of item that the player has won.
std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items) {
  // Items with the same name share a line, which stands where the first of them is.
  tsl::ordered_map<std::string, int64_t> counts;
  for (const auto& item : items)
    if (const Inventory* row = Tables().inventory.Find(item.id)) counts[NameOf(*row)] += item.count;
  std::vector<std::string> lines;
  for (const auto& [name, count] : counts) lines.push_back(fmt::format("获得 {}x{}", name, count));
  return lines;
}

// Returns a line for each item that the game has sold, and why: the player has chosen that for its
// quality, or his bag was full. With `onlyWithSetting`, items of a quality without such a setting
// are left out. The logs that run during fights do that. Reports after a fight list all that was
// sold.
std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyWithSetting) {
  std::vector<std::string> lines;
  const auto& settings = Player().equipSellSetDataDic;  // by quality: whether he sells it
  for (const auto& item : items) {
    const Inventory* row = Tables().inventory.Find(item.id);
    if (!row) continue;
    const auto setting = settings.find(row->quality);
    const bool hasSetting = setting != settings.end();
    if (onlyWithSetting && !hasSetting) continue;
    const char* reason = hasSetting && setting->second ? "设定卖出" : "背包已满";
    lines.push_back(fmt::format("{}， {} 已出售，获得金币+{}", reason, NameOf(*row),
                                SalePrice(*row) * item.count));
  }
  return lines;
}
