// The endless trial: four towers, each with a stronger demon on every floor.

#include "rules/endlesstrial.h"

#include "config/guide.h"
#include "config/monster.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Preferences.h"
#include "features/combat/Fights.h"
#include "features/dungeons/dungeons.h"
#include "net/Answers.h"
#include "player/terms.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/Dropdown.h"
#include "ui/HelpPanel.h"
#include "ui/Pager.h"
#include "ui/RankingPanel.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* storedTower = "wuJinShiLianType";  // the tower in which the player fights

int FloorOf(int tower) {  // The towers are counted from 0.
  const auto known = Player().wujinlianyufloors.find(tower);
  return known == Player().wujinlianyufloors.end() ? 1 : known->second;
}

// Returns the name of a realm of cultivation without its level, such as 元婴 for 元婴四层.
std::string StageOf(int realm) {
  constexpr size_t level = std::string_view("四层").size();
  const std::string name = ToolManager::RealmName(realm);
  return name.substr(0, name.size() - std::min(level, name.size()));
}

const Monster& DemonOf(const WuJinShiLianAddAttribute& tower) {
  const MapData& map = Tables().mapData[tower.mapID];
  const CombatPoint& point = Tables().combatPoint[map.combatPointIDs.at(0)];
  return Tables().monster[point.monsteridArray.at(0)];
}

// Returns the realm of the demon on this floor. It rises by one after each jingjieStep floors.
int RealmOfDemon(const WuJinShiLianAddAttribute& tower, int floor) {
  const int risen = tower.jingjieStep ? floor / tower.jingjieStep : 0;
  return std::min(tower.jingjiemin + risen, tower.jingjiemax);
}

std::string Percent(auto hundredths) {  // the tables contain hundredths of a percent
  return fmt::format("{:.1f}%", static_cast<float>(hundredths) / 100);
}

// Returns the demon's attributes with what this floor adds to them. For speed and block (化解值),
// this depends on his attack. For the others, it is a step for each floor below him.
std::string DescribeAdditions(const WuJinShiLianAddAttribute& tower, int floor) {
  const Monster& demon = DemonOf(tower);
  const WuJinShiLianRate& row = RateOfFloor(Tables(), floor);
  const auto grown = [floorsBelow = static_cast<float>(floor - 1)](int step) {
    return static_cast<float>(step) * floorsBelow;
  };
  std::string text =
      fmt::format("速度  {}  额外增加 {:.0f}\n", demon.speed, SpeedOfFloor(row, demon.atk));
  text += fmt::format("仙元力 {} 额外增加 {:.0f}\n", demon.xianyuan, grown(tower.xianyuanliAdd));
  text += fmt::format("技能伤害提升 {}%  额外增加 {:.0f}%\n", demon.xianyuanDmgup,
                      grown(tower.skillRateAdd));
  text += fmt::format("命中 {}、暴击 {} 额外提升 {}\n", Percent(demon.hitRate),
                      Percent(demon.critRate), Percent(grown(tower.specialPro01Add)));
  text += fmt::format("闪避 {}、抗暴 {} 额外提升 {}\n", Percent(demon.dodgeRate),
                      Percent(demon.toughRate), Percent(grown(tower.specialPro02Add)));
  text += fmt::format("爆伤增加 {}、爆伤减免 {} 额外提升 {}\n", Percent(demon.critDmgUp),
                      Percent(demon.critDmgDown), Percent(grown(tower.specialPro03Add)));
  text += fmt::format("穿透 {} 额外提升 {}\n", Percent(demon.damagedeepen),
                      Percent(grown(tower.dmgDeepAdd)));
  text += fmt::format("伤害减免 {} 额外提升 {}\n", Percent(demon.physicalDamageDown),
                      Percent(grown(tower.dmgDownAdd)));
  // The table has no step for the chance to block (化解率), so it uses that of the line above.
  text += fmt::format("化解率 0% 额外提升 {}\n化解值  0% 额外增加 {:.0f}",
                      Percent(grown(tower.dmgDownAdd)), BlockOfFloor(row, demon.atk));
  return text;
}

// Returns a text with the attributes of a floor's demon and the reward for defeating it.
std::string DescribeDemon(const WuJinShiLianAddAttribute& tower, int floor) {
  const Monster& demon = DemonOf(tower);
  const WuJinShiLianRate& row = RateOfFloor(Tables(), floor);
  const float times = row.Times();
  std::string text = fmt::format("层数：第{}层\n奖励：炼狱积分x{}\n", floor, tower.floorJifen);
  text += "——————————————\n属性提升:\n";
  text += fmt::format("攻击、防御、气血、真元提升 {}\n", Percent(row.baseRate));
  text += fmt::format("攻击  {:.0f} \n防御  {:.0f} \n气血  {:.0f} \n真元  {:.0f} \n",
                      times * demon.atk, times * demon.crdt, times * demon.hp, times * demon.mp);
  return text + DescribeAdditions(tower, floor);
}

int Weight() {
  return TrialWeight(Tables(), [](int32_t tower) {
    return Player().wujinlianyufloors.contains(tower - 1) ? FloorOf(tower - 1) : 0;
  });
}

// Returns why the player can't take the trial's daily reward, or an empty text. The floors that he
// has reached give him a weight, and he needs a certain weight for the reward.
std::string WhyNoReward() {
  if (TrialRewardFor(Tables(), Weight()))
    return Player().wujinlianyuRewardFlag ? "当前奖励已经领取" : "";
  int least = std::numeric_limits<int>::max();
  for (const auto [id, tier] : Tables().WuJinRightValueRewardDatas)
    least = std::min(least, tier->value);
  return fmt::format("最低达到{}权重方可领取每日奖励", least);
}

// The panel of the endless trial, where the player fights and gets a daily reward.
class WuJianLianYuPanel final : public SinglePanel<WuJianLianYuPanel> {
 public:
  void Show() override {
    list.Choose(Preferences::Get(storedTower));
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override {
    std::vector<std::string> names;
    for (const auto [id, row] : Tables().WuJinShiLianAddAttributes) names.push_back(row->name);
    list.SetOptions(std::move(names));
    UpdateOn({PropCouple::trialFloors, PropCouple::trialReward, PropCouple::wujinlianyuscore});
  }
  void OnChoose() {
    Preferences::Set(storedTower, list.Chosen());
    UpdateShow();
  }
  void SetInfo() const;
  std::string WhyNoFight() const {
    if (coolDown.IsWaiting()) return "挑战冷却中";
    const auto* row = Tables().WuJinShiLianAddAttributes.Find(list.Chosen() + 1);
    return row && Player().jingjieLevel < row->jingjiemin ? "境界不足，无法挑战" : "";
  }
  void OnZuduiBtnClick();
  void OnPaihangBtnClick();

  Dropdown list{this, "titleBg/#list", &WuJianLianYuPanel::OnChoose};
  Label tips{this, "titleBg/#tips"};
  Button helpBtn{this, "Bg/#helpBtn",
                 [] {
                   HelpPanel::Instance().Show("无尽炼狱", "wujianlianyu",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "玩法"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
  Nested<BossCard> card{this, "HpInfoBg"};
  Label score{this, "InfoBg/#score"};
  Label timsText{this, "InfoBg/timsText"};
  Button rewardBtn{this, "InfoBg/#rewardBtn",
                   [] { Model().CTosYueKaReward(RewardOp::EndlessTrial, 0).ShowMask(); }, "领取",
                   WhyNoReward};
  Image hadGet{this, "InfoBg/hadGet"};
  Button paihangBtn{this, "keys/#paihangBtn", &WuJianLianYuPanel::OnPaihangBtnClick, "排行"};
  Button shopBtn{this, "keys/#shopBtn", [] { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 160); },
                 "商店"};
  Button zuduiBtn{this, "keys/#zuduiBtn", &WuJianLianYuPanel::OnZuduiBtnClick, "挑战",
                  &WuJianLianYuPanel::WhyNoFight};

  Delay coolDown;
};

// Shows the demon on the floor that the player has reached in the tower chosen in the list.
void WuJianLianYuPanel::UpdateShow() {
  const auto* tower = Tables().WuJinShiLianAddAttributes.Find(list.Chosen() + 1);
  if (!tower) return;
  const int floor = FloorOf(list.Chosen());
  tips.SetText("{}-{}境界可挑战", StageOf(tower->jingjiemin), StageOf(tower->jingjiemax));
  const std::string stage = StageOf(RealmOfDemon(*tower, floor));
  const float hpFactor = RateOfFloor(Tables(), floor).Times();  // demons of higher floors have more
  // PlainText keeps the angle brackets. Otherwise they would be read as a tag.
  card->Show(DemonOf(*tower), PlainText(fmt::format("<{}>第{}层心魔", stage, floor)),
             DescribeDemon(*tower, floor), hpFactor);
  score.SetText("炼狱积分：{}", Player().wujinlianyuscore);
  SetInfo();  // shows the daily reward
}

// Shows the player's daily reward, and whether he has taken it.
void WuJianLianYuPanel::SetInfo() const {
  const int weight = Weight();
  const WuJinRightValueRewardData* tier = TrialRewardFor(Tables(), weight);
  timsText.SetText("当前四榜总权重值：{}\n每日可领取：{}", weight, tier ? tier->desc : "无");
  hadGet.SetActive(Player().wujinlianyuRewardFlag);
}

// Fights the demon on the floor that the player has reached in the chosen tower. After the fight,
// this panel opens again.
void WuJianLianYuPanel::OnZuduiBtnClick() {
  const auto ask = [tower = list.Chosen()] {
    // The server counts the towers from 1.
    Model().CTosFightWuJinShiLian(FloorOf(tower), tower + 1);
  };
  const StartedFight fight =
      Fights::Start({.manner = CombatManner::WuJinShiLian, .text = "准备挑战无尽炼狱", .ask = ask});
  if (!fight) return;
  // Until this pause is over, WhyNoFight keeps a second tap from asking for another fight.
  coolDown = Pause(/*seconds=*/1, this);
  fight.Watch(UIActionPanelCallType::WuJinShiLian, {}, {this, &WuJianLianYuPanel::Show});
}

// Opens the ranking for the player's own realm of cultivation.
void WuJianLianYuPanel::OnPaihangBtnClick() {
  for (const auto [id, row] : Tables().WuJinShiLianAddAttributes)
    if (row->jingjiemin <= Player().jingjieLevel && Player().jingjieLevel <= row->jingjiemax) {
      Model().CTosWuJinLianYuRankData(id, 0).ShowMask();
      return;
    }
}

struct TrialPlace {
  WorldBossPaiHangBangInfo info;
  std::string reward;
  bool isAcrossServers = false;  // whether the ranking is that of all servers
};

// A row of the ranking: a player, the floor that he has reached, and his reward.
class ItemWuJianLianYuPaiHang final : public RankRow {
 public:
  // In a ranking of all servers, the name begins with the player's server.
  void SetInfo(const TrialPlace& place) {
    const std::string name = PlayerName(place.info.name);
    const std::string& key = place.info.actorKey;  // such as 3_1042, for a player of server 3
    const std::string server =
        TextManager::SetColor("s" + key.substr(0, key.find('_')), ColorMySelf::Green);
    nameText.SetText(place.isAcrossServers ? server + "." + name : name);
    const auto floor = place.info.damage;  // other rankings have the damage in this field
    dataText.SetText("第{}层", floor);
    ShowPlace(place.info.index, posBg, posText);
    rewardText.SetText(place.reward);
  }

 private:
  Image posBg{this, "posBg"};
  Label posText{this, "posBg/Text"};
  Label nameText{this, "nameText"};
  Label dataText{this, "dataText"};
  Label rewardText{this, "rewardBg/Text"};
};

// The ranking of the endless trial, for this server or for all servers.
class WujinshilianPaiHangPanel final : public SinglePanel<WujinshilianPaiHangPanel, BaseUI> {
 private:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void updateList();
  std::string getPaiMingReward(int index) const;
  bool IsAcrossServers() const { return ranking.kuafuFlag == 1; }

  Label tips{this, "#tips"};
  Button cutBtn{
      this, "#cutBtn", [this] {
        Model().CTosWuJinLianYuRankData(ranking.wujinID, IsAcrossServers() ? 0 : 1).ShowMask();
      }};
  Rows<ItemWuJianLianYuPaiHang> lists{this, "list"};
  Label none{this, "none"};
  Label floor{this, "myPaimingTextBg/#floor"};
  Label myPaiMing{this, "myPaimingTextBg/#myPaiMing"};
  Pager pages{this, 10, "keys/#lastBtn", "keys/#indexText", "keys/#nextBtn", [this] {
                lists.ScrollToTop();
                updateList();
              }};
  Button closeBtn{this, "backBtn", &WujinshilianPaiHangPanel::Panel::Hide};

  TocWuJinLianYuRankData ranking;
};

void WujinshilianPaiHangPanel::OnShow(Any param1, Any param2, Args args) {
  ranking = Param<TocWuJinLianYuRankData>(param1);
  pages.ToFirst();
  lists.ScrollToTop();
  BaseUI::OnShow(param1, param2, args);
}

// Shows the ranking for one tower of the trial, either of this server or of all servers.
void WujinshilianPaiHangPanel::OnUpdateShow(Any, Args) {
  const auto* tower = Tables().WuJinShiLianAddAttributes.Find(ranking.wujinID);
  const char* kind = IsAcrossServers() ? "跨服" : "本服";
  cutBtn.SetText(kind);
  // PlainText keeps the angle brackets. Otherwise they would be read as a tag.
  tips.SetText(
      PlainText(fmt::format("{}排行-无尽炼狱<{}>层数榜信息", kind, tower ? tower->name : "")));
  floor.SetText("层数：{}", FloorOf(ranking.wujinID - 1));  // wujinID counts the towers from 1
  const auto own = std::ranges::find_if(ranking.infos, [this](const auto& place) {
    return IsAcrossServers() ? place.actorKey == Player().actorKey()
                             : place.actorID == Player().actorID;
  });
  myPaiMing.SetText(own == ranking.infos.end() ? "暂未上榜"
                                               : fmt::format("我的排名：{}", own->index));
  updateList();
}

void WujinshilianPaiHangPanel::updateList() {
  std::vector<TrialPlace> places;
  for (const WorldBossPaiHangBangInfo& info : pages.Of(ranking.infos))
    places.push_back({info, getPaiMingReward(info.index), IsAcrossServers()});
  lists.Fill(places, &ItemWuJianLianYuPaiHang::SetInfo);
  none.SetActive(places.empty());
}

std::string WujinshilianPaiHangPanel::getPaiMingReward(int index) const {
  const auto* tower = Tables().WuJinShiLianAddAttributes.Find(ranking.wujinID);
  const int group = !tower ? 0 : IsAcrossServers() ? tower->rankRewardID02 : tower->rankRewardID01;
  return Tables().rankReward.Find(group) ? RankRewardOf(group, index) : "";
}

}  // namespace

void RegisterEndlessTrial() {
  MyLauncher::Add<WuJianLianYuPanel>("WuJianLianYuPanel", "无尽炼狱");
  MyLauncher::Add<WujinshilianPaiHangPanel>("WujinshilianPaiHangPanel", "无尽炼狱排行");
  Answers<TocYueKaReward>::On({RewardOp::EndlessTrial}, [](const TocYueKaReward& reply) {
    if (reply.bSuccess) MessageManger::Show("领取成功！");
  });
}
