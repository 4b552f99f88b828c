// The towers on the world map and in the player's palace.

#include "config/cultivationrows.h"
#include "config/home.h"
#include "config/monster.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "features/dungeons/TowerButtons.h"
#include "features/dungeons/dungeons.h"
#include "features/palace/grounds.h"
#include "player/itemtexts.h"
#include "player/records/palacerecords.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "ui/BaseUI.h"
#include "ui/BossCard.h"
#include "ui/ItemIcon.h"
#include "ui/Pager.h"
#include "ui/RankingPanel.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// An item that the player gets for a floor.
class CheckRewardItemUI final : public Component {
 public:
  struct Reward {
    int id = 0, count = 0;
    bool isClaimed = false;
  };
  void SetInfo(const Reward& reward) {
    id = reward.id;
    icon.Show(Tables().inventory[id], reward.count);
    mask.SetActive(reward.isClaimed);
  }

 private:
  ItemIcon icon{this, "icon", [this] { ToolManager::ShowInventoryCfg(id); }};
  Image mask{this, "mask"};

  int id = 0;
};

// A row with the rewards for a floor of the tower, and whether it is cleared (bClear).
class RewardFloorItemUI final : public Component {
 public:
  void SetInfo(const CombatPoint& point, bool bClear, int number) {
    floor.SetText("第{}层", number);
    check.SetText(bClear ? "已通关" : "");
    std::vector<CheckRewardItemUI::Reward> rewards;
    size_t count = std::min(point.showIds.size(), point.showNums.size());
    if (count > 0 && point.showIds[0] < 1) count = 0;  // a floor without rewards
    for (size_t i = 0; i < count; ++i)
      rewards.push_back({point.showIds[i], point.showNums[i], bClear});
    items.Fill(rewards, &CheckRewardItemUI::SetInfo);
  }

 private:
  Label floor{this, "floor"};
  Label check{this, "check"};
  Rows<CheckRewardItemUI> items{this, "items", 4};
};

// The panel of a tower on the world map, which can be climbed only once.
class ChallengeSinglePanel final : public SinglePanel<ChallengeSinglePanel, BaseUI> {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Challenge}); }
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void UpdateShowPage();
  void _onButton_fightBtnClick() {
    const StartedFight fight = FloorChallenge(challengeID).Fight();
    fight.Watch(UIActionPanelCallType::BackSingleChallenge, challengeID);
    if (fight) Hide({});
  }

  Button closeBtn{this, "Bg/#closeBtn", &ChallengeSinglePanel::Panel::Hide};
  Label nameText{this, "info/#nameText"};
  Label desc{this, "info/#desc"};
  Label floor{this, "info/#floor"};
  Rows<RewardFloorItemUI> itemUIs{this, "reward/list"};
  Pager pages{this,
              5,
              "reward/keys/#lastBtn",
              "reward/keys/#indexText",
              "reward/keys/#nextBtn",
              &ChallengeSinglePanel::UpdateShowPage};
  Label indexText{this, "reward/keys/#indexText"};
  Label ditionText{this, "line02/#ditionText"};
  // The usual message for a cleared tower suggests a reset, which isn't possible here.
  Button fightBtn{this, "line02/#fightBtn", &ChallengeSinglePanel::_onButton_fightBtnClick, "挑战",
                  [this] { return Player().CheckMaxFloor(challengeID) ? "已经通过最高层" : ""; }};

  int challengeID = 0;
};

// Opens the page of rewards that contains the player's current floor.
void ChallengeSinglePanel::OnShow(Any param1, Any param2, Args args) {
  challengeID = Param<int>(param1, challengeID);
  pages.ToItem(size_t(std::max(FloorChallenge(challengeID).State().currentFloor, 1) - 1));
  BaseUI::OnShow(param1, param2, args);
}

// Shows a tower with the rewards of each floor.
void ChallengeSinglePanel::OnUpdateShow(Any, Args) {
  const FloorChallenge tower(challengeID);
  if (!tower.Exists()) return;
  const ChallengeData& row = tower.Row();
  nameText.SetText(row.name);
  desc.SetText("（{}）", row.desc);
  floor.SetText("当前层数：{}/{}", tower.State().currentFloor, row.floorMax);
  const JingJieData* realm = Tables().jingJieData.Find(row.jingjieLv);
  const bool isTooLow = realm && Player().jingjieLevel < row.jingjieLv;
  ditionText.SetText(isTooLow ? fmt::format("（{}可挑战）", realm->bigName) : "");
  UpdateShowPage();
}

// Lists the tower's floors that are on the current page.
void ChallengeSinglePanel::UpdateShowPage() {
  const FloorChallenge tower(challengeID);
  if (!tower.Exists()) return;
  std::vector<int> floors;
  for (int number = 1; number <= tower.Floors(); ++number) floors.push_back(number);
  itemUIs.Fill(pages.Of(floors), [&tower](RewardFloorItemUI& row, int number) {
    row.SetInfo(tower.Point(number), tower.State().historyFloor >= number, number);
  });
  indexText.SetText("第{}/{}页", pages.Number(), pages.Count());
}

void ShowGuard(BossCard& card, const FloorChallenge& tower, std::string words) {
  const Monster* boss = tower.Boss();
  if (!boss) return card.Clear("");
  card.Show(*boss, boss->name + " " + ToolManager::RealmName(boss->jingjieLv), std::move(words));
  card.SetNote(fmt::format("第{}层", tower.State().currentFloor));
}

std::string InfoOf(const FloorChallenge& tower) {
  return fmt::format("历史最高层数：第{}层\n当前层数：{}层\n首通奖励：{}\n挑战奖励：{}",
                     tower.State().historyFloor, tower.State().currentFloor, tower.NextPoint().desc,
                     tower.NextPoint().desc02);
}

// A panel for any tower. The caller passes the tower's id, such as 401.
class ChallengeCommonPanel final : public SinglePanel<ChallengeCommonPanel, BaseUI> {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Challenge}); }
  void OnShow(Any param1, Any param2, Args args) override {
    challengeID = Param<int>(param1, challengeID);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any param1, Args args) override;
  void _onButton_atkBtnClick() {
    const StartedFight fight = FloorChallenge(challengeID).Fight();
    fight.Watch(UIActionPanelCallType::XJ_HomeChallenge, challengeID);
    if (fight) Hide({});
  }

  Button closeBtn{this, "Bg/#closeBtn", &ChallengeCommonPanel::Panel::Hide};
  Label name{this, "Bg/name"};
  Nested<BossCard> card{this, "tileGo"};
  Label descText{this, "words/#descText"};
  Nested<TowerButtons> keys{this, "keys"};
  Button atkBtn{this, "#atkBtn", &ChallengeCommonPanel::_onButton_atkBtnClick, "挑战",
                [this] { return FloorChallenge(challengeID).WhyNoFight(); }};

  int challengeID = 401;
};

// Shows a tower with the guard of its next floor.
void ChallengeCommonPanel::OnUpdateShow(Any, Args) {
  const FloorChallenge tower(challengeID);
  if (!tower.Exists()) return;
  name.SetText(tower.Row().name);
  ShowGuard(*card, tower, InfoOf(tower));
  constexpr int twins = 401;  // its guards revive each other, which the table doesn't say
  constexpr const char* adviceForTwins =
      "哼哈二将，其中一个死亡后，下一回合另一个会优先满血复活死"
      "亡的目标，注意要在一回合同时秒掉两个目标，且哈将受到群体伤害时伤害减半。";
  descText.SetText("玩法描述：" + (challengeID == twins ? adviceForTwins : tower.Row().desc));
  keys->Show(tower);
}

// The panel of the tower of immortals, a building that the player can upgrade.
class WanXianLouPanel final : public SinglePanel<WanXianLouPanel, BaseUI> {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Challenge}); }
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void ShowBuilding();
  std::string WhyNotRaised() const { return building ? building->WhyNotRaised() : ""; }
  std::string WhyNoFight() const {
    constexpr int toldRealm = 73;
    return Player().jingjieLevel < tower.Row().jingjieLv
               ? "该活动" + ToolManager::RealmName(toldRealm) + "开放"
               : tower.WhyNoFight();
  }
  void OnButton_atkBtnClick() {
    const StartedFight fight = tower.Fight();
    fight.Watch(UIActionPanelCallType::XJ_HomeChallenge);
    if (fight) Hide({});
  }

  const FloorChallenge tower{towerOfImmortals};

  Button closeBtn{this, "Bg/#closeBtn", &WanXianLouPanel::Panel::Hide};
  Label tileName{this, "Bg/name"};
  Nested<BossCard> guard{this, "tileGo"};
  Label paimingText{this, "#paimingText"};
  Label page{this, "page"};
  Button upgradeBtn{this, "#upgradeBtn",
                    [this] {
                      if (building) building->UpVerify();
                    },
                    "升级", &WanXianLouPanel::WhyNotRaised};
  Nested<TowerButtons> buttons{this, "keys"};
  Button atkBtn{this, "#atkBtn", &WanXianLouPanel::OnButton_atkBtnClick, "挑战",
                &WanXianLouPanel::WhyNoFight};

  Shared<JianZaoInfo> building;  // nullptr until the player has built it
};

// `param1` is the building with this tower. Without it, shows the one in the player's palace.
void WanXianLouPanel::OnShow(Any param1, Any param2, Args args) {
  building = Param<Shared<JianZaoInfo>>(param1);
  if (!building) building = Find(Player().palace->JianZaoInfos, Building::Immortals);
  BaseUI::OnShow(param1, param2, args);
}

// Shows the tower of immortals and the player's rank. He can upgrade the tower after building it.
void WanXianLouPanel::OnUpdateShow(Any, Args) {
  if (building) building = Grounds::Find(building->id);  // each change creates a new object
  ShowGuard(*guard, tower, InfoOf(tower));
  constexpr int ranking = 13;  // its type in the table rankReward
  const int place = tower.Place();
  std::string rank = "未上榜\n排名奖励：无奖励";
  if (place < notRanked)
    rank = fmt::format("{}\n排名奖励：{}", place, RankRewardOf(ranking, place));
  paimingText.SetText("本周累计挑战：{}\n当前排名：{}", tower.WeekText(), rank);
  upgradeBtn.SetActive(building != nullptr);
  buttons->Show(tower);
  ShowBuilding();
}

// Shows the level of this building, which improves the spoils in its tower.
void WanXianLouPanel::ShowBuilding() {
  const JIanZaoData* firstLevel = Tables().jianzaodata.Find(Building::Immortals);
  const JIanZaoData* level = building ? &building->GetNewData() : firstLevel;  // not built yet
  if (!level) return;
  const int bonus = level->arrayParam.empty() ? 0 : level->arrayParam[0] / 100;  // 10000 is 100%
  tileName.SetText(level->name);
  page.SetText("*升级建筑可以提高战利品掉落几率\n万仙楼当前等级：{}  当前产出加成效率：{}",
               TextManager::SetColor(fmt::format("{}级", level->lv), ColorMySelf::Green),
               TextManager::SetColor(fmt::format("{}%", bonus), ColorMySelf::Green));
}

}  // namespace

void RegisterOtherTowers() {
  MyLauncher::Add<ChallengeSinglePanel>("ChallengeSinglePanel", "挑战");
  MyLauncher::Add<ChallengeCommonPanel>("ChallengeCommonPanel", "挑战");
  MyLauncher::Add<WanXianLouPanel>("WanXianLouPanel", "万仙楼");
}
