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
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "rules/adventure.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* qualities[] = {"白色", "蓝色", "绿色", "紫色", "橙色", "红色"};

std::array<int, std::size(qualities)> CountGear(const std::vector<ItemInfo>& items) {
  std::array<int, std::size(qualities)> counts{};
  for (const ItemInfo& item : items) {
    const Inventory* row = Tables().inventory.Find(item.id);
    if (row && row->InventoryType == InventoryType::Equip && row->quality >= 1 &&
        row->quality <= static_cast<int>(counts.size()))
      counts[row->quality - 1] += item.count;
  }
  return counts;
}

std::string Green(int64_t number) {
  return TextManager::SetColor(std::to_string(number), ColorMySelf::Green);
}

std::string MapName(int id) {
  const MapData* map = Tables().mapData.Find(id);
  return TextManager::SetQualityColor(map ? map->name : "", 3);
}

// Describes fights that the player hasn't watched. `when` is 您离线 (you were offline) or 快速战斗
// (quick fight).
template <class Report>
std::string Tell(const char* when, const Report& l) {
  const ActorProps props = l.props ? *l.props : ActorProps{};
  std::string exp, money, xiuwei;
  for (const CmdPropType type : props.propTypes) {
    if (type == VQPROPTYPE_EXP) exp = Green(props.Exp);
    if (type == VQPROPTYPE_MONEY) money = Green(props.Coin);
    if (type == VQPROPTYPE_XIUWEI)
      xiuwei = TextManager::SetColor(
          std::to_string(props.JingjieCurrentXiuwei),
          props.JingjieCurrentXiuwei > l.times ? ColorMySelf::Green : ColorMySelf::Dark);
  }
  std::string text = fmt::format(
      "战斗结果计算中...\n在{}的 {} 时{}分{}秒内\n您在地图 {}  战斗了 {}  次\n"
      "获得经验：{}\n获得修为：{}\n获得金钱：{}\n\n",
      when, Green(l.seconds / 3600), Green(l.seconds / 60 % 60), Green(l.seconds % 60),
      MapName(l.mapID), Green(l.times), exp, xiuwei, money);

  constexpr int told = 4;  // better equipment isn't counted
  const auto won = CountGear(l.itemRewards), sold = CountGear(l.sellItems);
  for (int i = 0; i < told; ++i)
    text += "掉落：" +
            TextManager::SetQualityColor(
                fmt::format("{}装备x{}{}", qualities[i], won[i],
                            sold[i] > 0 ? fmt::format("[自动卖出x{}]", sold[i]) : ""),
                i + 1) +
            "\n";
  const auto& hero = Player().character01;
  if (hero && hero->magicWeaponItem)
    text += fmt::format(
        "\n您的法宝获得了 {} 点成长",
        TextManager::SetColor(std::to_string(TreasureGrowth(l.times)), ColorMySelf::Orange));
  return text;
}

std::string SweptPlace(const TocFightSaoDangFuBen& l) {
  constexpr const char* end = "\n获得资源如下：\n";
  if (l.fubenType == VQINSTANCETYPE_SINGLE || l.fubenType == VQINSTANCETYPE_MULTIPLE) {
    const FubenData* dungeon = Tables().fubendata.Find(l.fubenid);
    return "扫荡副本 " + MapName(dungeon ? dungeon->mapid : 0) + " 完毕" + end;
  }
  if (l.fubenType != VQINSTANCETYPE_CHALLENGE) return {};
  const ChallengeData* tower = Tables().challengeData.Find(l.fubenid);
  const auto& states = Player().challengeServerData;
  const auto state = states.find(l.fubenid);
  const int floor = state == states.end() ? 0 : state->second->historyFloor;
  return "您扫荡了挑战 " + MapName(tower ? tower->mapID : 0) + " 到第 " +
         TextManager::SetQualityColor(std::to_string(floor), 3) + " 层" + end;
}

}  // namespace

std::string LixianPanel::GetSweepStr(const TocFightSaoDangFuBen& l) {
  std::string text = SweptPlace(l);
  const auto add = [&text](const char* what, int64_t value, int quality) {
    text += TextManager::SetQualityColor(fmt::format("{} + {}", what, value), quality) + "\n";
  };
  const ActorProps props = l.props ? *l.props : ActorProps{};
  add("金钱", props.Coin, 3);
  add("经验", l.charExp1, 3);
  add("阅历", props.Exp, 3);
  add("修为", props.JingjieCurrentXiuwei, 4);
  if (props.MenpaiGongxian >= 1)
    add("门派贡献", props.MenpaiGongxian, 5);
  else if (props.Jiyuan >= 1)
    add("天机机缘", props.Jiyuan, 5);
  if (l.paramRewards) {
    const std::string prize = ItemNames(l.paramRewards->itemRewards, Ink::Quality, "，");
    text += "\n通关奖励如下：\n" + (prize.empty() ? "" : "获得 " + prize + "，") +
            "通关奖励发放完毕。\n";
  }
  for (const std::string& line : WonItems(l.itemRewards)) text += line + "\n";
  const auto sold = CountGear(l.sellItems);
  for (size_t i = 0; i < sold.size(); ++i)
    if (sold[i] > 0)
      text += TextManager::SetQualityColor(
                  fmt::format("卖出 {}装备x{}[自动卖出]", qualities[i], sold[i]),
                  static_cast<int>(i) + 1) +
              "\n";
  return text;
}

void LixianPanel::Show(Report report) {
  if (IsShown()) return unread.push_back(std::move(report));
  titleName.SetText(std::move(report.title));
  outPut.SetText(std::move(report.text));
  scrollView.ScrollToTop();
  Show();
}

void LixianPanel::Hide() {
  SinglePanel::Hide();
  if (unread.empty()) return;
  Report next = std::move(unread.front());
  unread.pop_front();
  Show(std::move(next));
}

// While CanvasYinDao points at a button, shows no report, because the report would cover the
// button.
void LixianPanel::Show(const TocLeaveReward& l) {
  if (CanvasYinDao::_instance && CanvasYinDao::_instance->IsShown()) return;
  Show({"离线战斗报告", Tell("您离线", l)});
}

void LixianPanel::Show(const TocQuickFight& l) {
  Show({"快速战斗报告", GetQuickFightStr(l)});
}

std::string LixianPanel::GetQuickFightStr(const TocQuickFight& l) {
  return Tell("快速战斗", l);
}

void LixianPanel::SaodangShow(const TocFightSaoDangFuBen& l) {
  Show({"扫荡战报", GetSweepStr(l)});
}
