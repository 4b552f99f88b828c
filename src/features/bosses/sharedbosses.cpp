// The bosses that the whole server fights together, and the rewards for damage to them.

#include "rules/sharedbosses.h"

#include "config/boss.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/bosses/DamageTiers.h"
#include "features/bosses/SharedBossPage.h"
#include "features/bosses/WorldBossPaihangPanel.h"
#include "features/bosses/attack.h"
#include "features/bosses/bosses.h"
#include "features/combat/Fights.h"
#include "features/mainscreen/DoufaPanel.h"
#include "protocol/marriage.h"
#include "protocol/task.h"
#include "rules/bossids.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// --- The demon, which appears twice a day ---

class WorldBossPanel final : public SharedBossPage {
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void OnSecond() override;
  std::string WhyNoFight() const;
  void OnRewardInfoBtnClick() { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 113); }
  void OnShenMiBtnClick();
  void OnBackBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  Nested<BossCard> card{this, "boss"};
  Image pinzhi01{this, "pinzhiShowBg/pinzhi01"};
  Image pinzhi02{this, "pinzhiShowBg/pinzhi02"};
  Label chance{this, "chaoxiyou/Text"};
  Label leftTime{this, "leftTime"};
  Label tips{this, "tips"};
  Group rest{this, "InfoBg"};
  Label lengqueTime{this, "InfoBg/lengqueTime"};
  Button shenmiBtn{this, "shenmiBtn", &WorldBossPanel::OnShenMiBtnClick, "神秘商店"};
  Button rewardInfoBtn{this, "rewardInfoBtn", &WorldBossPanel::OnRewardInfoBtnClick, "奖励兑换"};
  Button infoBtn{this, "infoBtn", [this] { ShowRules(true); }, "玩法说明"};
  Button paihangBtn{this, "paihangBtn", [this] { WorldBossPaihangPanel::Ask(info.bossID); },
                    "伤害排行"};
  Button shanghaiBtn{this, "shanghaiBtn",
                     [this] { MyLauncher::BaseCreatorShow("ShangHaiJiangliPanel", info); },
                     "伤害奖励"};
  Button fightBtn{this, "fightBtn", [this] { AttackBoss(info.bossID); }, "挑战",
                  &WorldBossPanel::WhyNoFight};
  Button backBtn{this, "backBtn", &WorldBossPanel::OnBackBtnClick};

  int Time = 0;  // when the mysterious shop has opened
};

void WorldBossPanel::OnShow(Any param1, Any param2, Args) {
  Time = Param<int>(param2);
  SharedBossPage::OnShow(param1, {}, {});
  PassToPanel("ShangHaiJiangliPanel", info);  // the rewards depend on the damage so far
}

// Shows the demon that all players attack together, and the key to the mysterious shop.
void WorldBossPanel::OnUpdateShow(Any, Args) {
  const BossData* row = Row();
  constexpr int shopSeconds = 3600;
  const int shopCloses = Time + shopSeconds;  // `Time` is when it has opened
  shenmiBtn.SetActive(row && Main::_instance->GetGameServerTime() <= shopCloses);
  const bool isSuperRare = info.bXiyou >= 1;
  pinzhi01.SetActive(row && !isSuperRare);
  pinzhi02.SetActive(row && isSuperRare);
  chance.SetText("{}%", info.xiyouRate / 10);  // of a very rare demon, from thousandths
  rest.SetActive(row);
  if (!row) return card->Clear("魔神尚未降临", "魔神");
  card->Show(*row, {.hp = info.leftHP,
                    .hpFactor = Strength(),
                    .name = fmt::format("{} {}级", row->name, row->lv)});
  OnSecond();  // shows the countdowns
}

// In the first minutes after its arrival, the demon is protected: it can't lose hit points. Shows
// how long this lasts. When it is over, or the demon is dead, shows when the next one comes.
void WorldBossPanel::OnSecond() {
  if (!Row()) return;
  const int arrival = info.deadTime;  // the server uses this field for it
  const int left = protectedSeconds - (Main::_instance->GetCurrentTime() - arrival);
  const bool isProtected = left > 0;
  tips.SetText(isProtected ? ProtectionLine(left) : "");
  leftTime.SetText(info.leftHP < 1 || !isProtected ? RefreshLine() : "");
  lengqueTime.SetText(CoolDown("挑战", restAfterDemon - SecondsSinceAttack()));
  LookForNext();  // requests the next boss when it may have come
}

std::string WorldBossPanel::WhyNoFight() const {
  return FirstOf({{info.leftHP < 1, "魔神已死亡，请下次再来"},
                  {SecondsSinceAttack() < restAfterDemon, "挑战正在冷却中！"}});
}

void WorldBossPanel::OnShenMiBtnClick() {
  MyLauncher::BaseCreatorShow("ShenMiShopPanel", Time);
}

// --- The tribulation cloud, which appears at the same times as the demon ---

class RoomBossPanel final : public SharedBossPage {
  void OnUpdateShow(Any, Args) override;
  void OnSecond() override;
  std::string WhyNoFight() const;
  void OnFightBtnClick() {
    if (AttackBoss(info.bossID)) Hide();
  }
  void OnBackBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  Nested<BossCard> card{this, "boss"};
  Label leftTime{this, "leftTime"};
  Label lengqueTime{this, "lengqueTime"};
  Button infoBtn{this, "infoBtn", [this] { ShowRules(false); }, "玩法说明"};
  Button paihangBtn{this, "paihangBtn", [this] { WorldBossPaihangPanel::Ask(info.bossID); },
                    "伤害排行"};
  Button shanghaiBtn{this, "shanghaiBtn",
                     [this] { MyLauncher::BaseCreatorShow("ShangHaiJiangliPanel", info); },
                     "伤害奖励"};
  Button fightBtn{this, "fightBtn", &RoomBossPanel::OnFightBtnClick, "渡劫",
                  &RoomBossPanel::WhyNoFight};
  Button backBtn{this, "backBtn", &RoomBossPanel::OnBackBtnClick};
};

// Shows the thunder tribulation (雷劫), a boss that many players attack together.
void RoomBossPanel::OnUpdateShow(Any, Args) {
  const BossData* row = Row();
  if (!row) return card->Clear("劫云尚未聚拢", "劫云");
  card->Show(*row, {.hp = info.leftHP,
                    .hpFactor = Strength(),
                    .name = fmt::format("{} {}级", row->name, row->lv)});
  leftTime.SetText(RefreshLine());
  PassToPanel("ShangHaiJiangliPanel", info);
  OnSecond();  // shows the countdown
}

void RoomBossPanel::OnSecond() {
  if (!Row()) return;
  lengqueTime.SetText(CoolDown("渡劫", restAfterDemon - SecondsSinceAttack()));
  LookForNext();  // requests the next boss when it may have come
}

std::string RoomBossPanel::WhyNoFight() const {
  return FirstOf({{info.leftHP < 1, "劫云已消散，请下次再来"},
                  {SecondsSinceAttack() < restAfterDemon, "渡劫正在冷却中！"}});
}

// --- The rewards for damage ---

class WorldBossShanghaiRewardPanel final : public SharedBossPage {
  void OnUpdateShow(Any, Args) override;
  DamageTiers Tiers() const { return {info, sharesOfDemon}; }
  void Claim(int number) { Tiers().Claim(number - 1, info.bossID); }

  Label title{this, "titleBg/Text"};
  Label infoText{this, "infoBg/infoText"};
  Label rateText{this, "infoBg/rateText"};
  Many<Label> names{this, "rewards/name01", 3};
  Many<Label> states{this, "rewards/state01", 3};
  Many<Button> buttons{this,
                       "rewards/reward01",
                       {"领取", "领取", "领取"},
                       &WorldBossShanghaiRewardPanel::Claim,
                       [this](int number) { return Tiers().WhyNoReward(number - 1); }};
};

// Shows the three rewards for damage to the boss, and which of them the player has earned.
void WorldBossShanghaiRewardPanel::OnUpdateShow(Any, Args) {
  const BossData* row = Row();
  title.SetText(row ? (info.bXiyou > 0 ? "超稀有" : "") + row->name : "伤害奖励");
  infoText.SetText("魔神气血：{}/{}\n我的伤害：{}", ToolManager::NumShow(info.leftHP),
                   ToolManager::NumShow(FullHpOf(info)), ToolManager::NumShow(info.mydamage));
  const DamageTiers tiers = Tiers();
  rateText.SetText(tiers.ShareLine());
  for (int number = 1; number <= std::ssize(sharesOfDemon); ++number) {
    const int tier = number - 1;
    names[number].SetText("伤害{:g}%", sharesOfDemon.at(tier) * 100);
    states[number].SetText(tiers.StateOf(tier));
  }
}

}  // namespace

// Shows the boss on the page for its kind, which its id tells.
void LogicModel::STocActorWorldBossData(const TocActorWorldBossData& reply) {
  if (reply.infos.empty()) return;
  const BossInfo& info = reply.infos[0];
  if (heavenlyDogs.Contain(info.bossID))
    MyLauncher::BaseCreatorShow("TianGouPanel", info);
  else if (thunderclouds.Contain(info.bossID))
    MyLauncher::BaseCreatorShow("RoomBossPanel", info);
  else if (sectGuardians.Contain(info.bossID))
    // The panel that has asked for the guardian is open. Opening it again would change its tab.
    MyLauncher::BaseUpdateShow("MenPaiJinDiFinalPanel", info);
  else if (snowMonsters.Contain(info.bossID))
    MyLauncher::BaseCreatorShow("DaXueGuaiPanel", info);
  else
    MyLauncher::BaseCreatorShow("WorldBossPanel", info, reply.shopRefreshTime);
}

// Shows a reward for damage, and tells the panels that the player has claimed it.
void LogicModel::STocActorWorldBossReward(const TocActorWorldBossReward& reply) {
  if (!reply.bSuccess) return;
  MessageManger::ShowInventory(reply.itemRewards);
  constexpr int treasuryOfDog = 8999;
  constexpr BossIds idsOfDog{firstDog, treasuryOfDog};  // from the first to the last
  if (idsOfDog.Contain(reply.bossID)) {
    PassToPanel("TianGouPanel", reply);
  } else {
    for (const char* panel : {"WorldBossPanel", "RoomBossPanel", "ShangHaiJiangliPanel"})
      PassToPanel(panel, reply);
  }
  MessageManger::Show("领奖成功");
}

void RegisterSharedBosses() {
  MyLauncher::Add<WorldBossPanel>("WorldBossPanel", "屠魔");
  MyLauncher::Add<RoomBossPanel>("RoomBossPanel", "雷劫");
  MyLauncher::Add<WorldBossShanghaiRewardPanel>("ShangHaiJiangliPanel", "伤害奖励");
  MyLauncher::Add<WorldBossPaihangPanel>("WorldBossPaihangPanel", "伤害排行");
}
