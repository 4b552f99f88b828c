#include "features/combat/LixianPanel.h"

#include <array>

#include "config/boss.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/combat/rewardtexts.h"
#include "features/guide/CanvasYinDao.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "rules/adventure.h"
#include "rules/quality.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* qualities[] = {"白色", "蓝色", "绿色", "紫色", "橙色", "红色"};

// Returns how many pieces of equipment of each quality are among the items, beginning with white.
std::array<int, std::size(qualities)> CountGear(const std::vector<ItemInfo>& items) {
  std::array<int, std::size(qualities)> counts{};
  for (const ItemInfo& item : items) {
    const Inventory* row = Tables().inventory.Find(item.id);
    if (!row || row->InventoryType != InventoryType::Equip) continue;
    const int place = row->quality - Quality::White;
    if (place >= 0 && place < static_cast<int>(counts.size())) counts[place] += item.count;
  }
  return counts;
}

std::string Green(int64_t number) {
  return TextManager::SetColor(std::to_string(number), ColorMySelf::Green);
}

std::string MapName(int id) {
  const MapData* map = Tables().mapData.Find(id);
  return TextManager::SetQualityColor(map ? map->name : "", Quality::Green);
}

// Returns a line for each quality up to violet: how many pieces were found, and how many sold. The
// few better ones aren't counted: the player finds them in his bag.
std::string GearLines(const std::vector<ItemInfo>& found, const std::vector<ItemInfo>& sold) {
  const auto foundCounts = CountGear(found), soldCounts = CountGear(sold);
  std::string text;
  for (int quality = Quality::White; quality <= Quality::Violet; ++quality) {
    const int place = quality - Quality::White;
    std::string line = fmt::format("{}装备x{}", qualities[place], foundCounts[place]);
    if (soldCounts[place] > 0) line += fmt::format("[自动卖出x{}]", soldCounts[place]);
    text += "掉落：" + TextManager::SetQualityColor(line, quality) + "\n";
  }
  return text;
}

// The points of cultivation (xiuwei) are green if the party has won more than one in each fight.
std::string CultivationText(int64_t points, int fights) {
  return TextManager::SetColor(std::to_string(points),
                               points > fights ? ColorMySelf::Green : ColorMySelf::Dark);
}

// Returns a line for each kind of gain, which is empty after the colon if there was none.
std::string GainLines(const ActorProps& gains, int fights) {
  std::string exp, money, xiuwei;
  for (const CmdPropType type : gains.propTypes) {
    if (type == VQPROPTYPE_EXP) exp = Green(gains.Exp);
    if (type == VQPROPTYPE_MONEY) money = Green(gains.Coin);
    if (type == VQPROPTYPE_XIUWEI) xiuwei = CultivationText(gains.JingjieCurrentXiuwei, fights);
  }
  return fmt::format("获得经验：{}\n获得修为：{}\n获得金钱：{}\n\n", exp, xiuwei, money);
}

// Returns the report about fights that the player hasn't seen. `when` is 您离线 (he was offline) or
// 快速战斗 (quick fights).
template <class Report>
std::string DescribeUnwatchedFights(const char* when, const Report& reply) {
  std::string text =
      fmt::format("战斗结果计算中...\n在{}的 {} 时{}分{}秒内\n您在地图 {}  战斗了 {}  次\n", when,
                  Green(reply.seconds / 3600), Green(reply.seconds / 60 % 60),
                  Green(reply.seconds % 60), MapName(reply.mapID), Green(reply.times));
  text += GainLines(reply.props ? *reply.props : ActorProps{}, reply.times);
  text += GearLines(reply.itemRewards, reply.sellItems);
  const auto& hero = Player().character01;
  if (hero && hero->magicWeaponItem)
    text += fmt::format(
        "\n您的法宝获得了 {} 点成长",
        TextManager::SetColor(std::to_string(TreasureGrowth(reply.times)), ColorMySelf::Orange));
  return text;
}

// Returns the headline for a dungeon or a tower that the party has cleared without fighting.
std::string SweptPlace(const TocFightSaoDangFuBen& reply) {
  constexpr const char* end = "\n获得资源如下：\n";
  if (reply.fubenType == VQINSTANCETYPE_SINGLE || reply.fubenType == VQINSTANCETYPE_MULTIPLE) {
    const FubenData* dungeon = Tables().fubendata.Find(reply.fubenid);
    return "扫荡副本 " + MapName(dungeon ? dungeon->mapid : 0) + " 完毕" + end;
  }
  if (reply.fubenType != VQINSTANCETYPE_CHALLENGE) return {};
  const ChallengeData* tower = Tables().challengeData.Find(reply.fubenid);
  const auto state = Find(Player().challengeServerData, reply.fubenid);
  const std::string floor = std::to_string(state ? state->historyFloor : 0);
  return "您扫荡了挑战 " + MapName(tower ? tower->mapID : 0) + " 到第 " +
         TextManager::SetQualityColor(floor, Quality::Green) + " 层" + end;
}

// Returns a line for each quality of equipment of which some was sold.
std::string SoldGearLines(const std::vector<ItemInfo>& sold) {
  const auto counts = CountGear(sold);
  std::string text;
  for (size_t i = 0; i < counts.size(); ++i) {
    if (counts[i] == 0) continue;
    const std::string line = fmt::format("卖出 {}装备x{}[自动卖出]", qualities[i], counts[i]);
    text += TextManager::SetQualityColor(line, Quality::White + static_cast<int>(i)) + "\n";
  }
  return text;
}

}  // namespace

// Returns the report about a dungeon or a tower that the party has cleared without fighting.
std::string LixianPanel::GetSweepStr(const TocFightSaoDangFuBen& reply) {
  std::string text = SweptPlace(reply);
  const auto add = [&text](const char* what, int64_t value, int quality) {
    text += TextManager::SetQualityColor(fmt::format("{} + {}", what, value), quality) + "\n";
  };
  const ActorProps props = reply.props ? *reply.props : ActorProps{};
  add("金钱", props.Coin, Quality::Green);
  add("经验", reply.charExp1, Quality::Green);
  add("阅历", props.Exp, Quality::Green);
  add("修为", props.JingjieCurrentXiuwei, Quality::Violet);
  if (props.MenpaiGongxian >= 1)
    add("门派贡献", props.MenpaiGongxian, Quality::Orange);
  else if (props.Jiyuan >= 1)
    add("天机机缘", props.Jiyuan, Quality::Orange);
  if (reply.paramRewards) {  // for clearing the whole place
    const std::string prize = ItemNames(reply.paramRewards->itemRewards, Ink::Quality, "，");
    text += "\n通关奖励如下：\n" + (prize.empty() ? "" : "获得 " + prize + "，") +
            "通关奖励发放完毕。\n";
  }
  for (const std::string& line : WonItems(reply.itemRewards)) text += line + "\n";
  return text + SoldGearLines(reply.sellItems);
}

void LixianPanel::Show(Report report) {
  if (IsShown()) return unreadReports.push_back(std::move(report));
  titleName.SetText(std::move(report.title));
  outPut.SetText(std::move(report.text));
  scrollView.ScrollToTop();
  Show();
}

void LixianPanel::Hide() {
  SinglePanel::Hide();
  if (unreadReports.empty()) return;
  Report next = std::move(unreadReports.front());
  unreadReports.pop_front();
  Show(std::move(next));
}

// Shows no report while CanvasYinDao points at a button, because it would cover the button.
void LixianPanel::Show(const TocLeaveReward& reply) {
  if (CanvasYinDao::_instance && CanvasYinDao::_instance->IsShown()) return;
  Show({"离线战斗报告", DescribeUnwatchedFights("您离线", reply)});
}

void LixianPanel::Show(const TocQuickFight& reply) {
  Show({"快速战斗报告", GetQuickFightStr(reply)});
}

std::string LixianPanel::GetQuickFightStr(const TocQuickFight& reply) {
  return DescribeUnwatchedFights("快速战斗", reply);
}

void LixianPanel::SaodangShow(const TocFightSaoDangFuBen& reply) {
  Show({"扫荡战报", GetSweepStr(reply)});
}
