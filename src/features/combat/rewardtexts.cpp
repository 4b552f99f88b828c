#include "features/combat/rewardtexts.h"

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

std::string Join(std::initializer_list<std::string> parts) {
  std::string line;
  for (const std::string& part : parts)
    if (!part.empty()) line += (line.empty() ? "" : "，") + part;
  return line;
}

std::string NameOf(const Inventory& row) {
  return TextManager::SetQualityColor(row.name, row.quality);
}

}  // namespace

std::string ToolManager::GetRewardSourceStr(const GameServerMessage::TocFightReward& l) {
  std::string exp, money, sect, xiuwei, xiayi, jiyuan;
  if (l.props) {
    const auto& props = *l.props;
    for (const auto type : props.propTypes) {
      switch (type) {
        case GameServerMessage::VQPROPTYPE_EXP:
          exp = GainIfAny("阅历", props.Exp, SkyBlue);
          break;
        case GameServerMessage::VQPROPTYPE_MONEY:
          money = Gain("金钱", props.Coin, Battle_Green);
          break;
        case GameServerMessage::VQPROPTYPE_GONGXIAN:
          sect = Join({GainIfAny("门派贡献", props.MenpaiGongxian, Blue),
                       GainIfAny("门派威望", props.MenpaiGongxian, Blue)});
          break;
        case GameServerMessage::VQPROPTYPE_XIUWEI: {
          const int64_t value = props.JingjieCurrentXiuwei;
          xiuwei = Gain("修为", value, value > 3 ? Red : value == 3 ? Battle_Green : Dark);
          break;
        }
        case GameServerMessage::VQPROPTYPE_XIAYIVALUE:
          xiayi = Gain("侠义值", props.XiayiValue, Battle_Green);
          break;
        case GameServerMessage::VQPROPTYPE_JIYUANVALUE:
          jiyuan = Gain("机缘", props.Jiyuan, Battle_Green);
          break;
        default:
          break;
      }
    }
  }
  std::string text = Join({GainIfAny("经验", l.charExp1, Battle_Green), money, xiayi, xiuwei, exp,
                           jiyuan, GainIfAny("炼狱积分", l.lianyujifen, Battle_Green)});
  if (!sect.empty()) text += "\n" + sect;
  const CombatPoint* point = Tables().combatPoint.Find(l.combatpointID);
  const auto& hero = Player().character01;
  if (point && point->magicExp > 0 && hero && hero->magicWeaponItem)
    text += "\n" + Gain("法宝成长度", point->magicExp, Battle_Pink);
  return text;
}

void GrowTreasures(const GameServerMessage::TocFightReward& reward) {
  const CombatPoint* point = Tables().combatPoint.Find(reward.combatpointID);
  if (!point || !Player().character01 || !Player().character01->magicWeaponItem) return;
  for (const auto& character : {Player().character01, Player().character02, Player().character03})
    if (character && character->magicWeaponItem && character->magicWeaponItem->magicWeaponItem)
      character->magicWeaponItem->magicWeaponItem->exp += point->magicExp;
}

std::string TakingPartStr(const GameServerMessage::TocFightReward& reward) {
  return Join({GainIfAny("经验", reward.charExp1, SkyBlue),
               GainIfAny("金钱", reward.extraCoin, SkyBlue),
               GainIfAny("侠义值", reward.xiayivalue, SkyBlue),
               GainIfAny("门派贡献", reward.menpaiGongxian, SkyBlue),
               GainIfAny("战魂", reward.props ? reward.props->ZhanHun : 0, SkyBlue),
               GainIfAny("修为", reward.extraXiuWei, Red)});
}

std::vector<std::string> WonItems(const std::vector<GameServerMessage::ItemInfo>& items) {
  std::vector<std::pair<std::string, int64_t>> counts;
  for (const auto& item : items) {
    const Inventory* row = Tables().inventory.Find(item.id);
    if (!row) continue;
    auto count = std::ranges::find(counts, NameOf(*row), &std::pair<std::string, int64_t>::first);
    if (count == counts.end()) count = counts.insert(count, {NameOf(*row), 0});
    count->second += item.count;
  }
  std::vector<std::string> lines;
  for (const auto& [name, count] : counts) lines.push_back(fmt::format("获得 {}x{}", name, count));
  return lines;
}

std::vector<std::string> SoldItems(const std::vector<GameServerMessage::ItemInfo>& items,
                                   bool onlyChosen) {
  std::vector<std::string> lines;
  const auto& sells = Player().equipSellSetDataDic;
  for (const auto& item : items) {
    const Inventory* row = Tables().inventory.Find(item.id);
    const auto setting = row ? sells.find(row->quality) : sells.end();
    if (!row || (onlyChosen && setting == sells.end())) continue;
    const bool isWanted = setting != sells.end() && setting->second;
    lines.push_back(fmt::format("{}， {} 已出售，获得金币+{}", isWanted ? "设定卖出" : "背包已满",
                                NameOf(*row), SalePrice(*row) * item.count));
  }
  return lines;
}
