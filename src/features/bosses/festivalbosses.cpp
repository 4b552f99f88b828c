// Festival bosses: the heavenly dog (tiangou), the snow monster, the New Year beast (nianshou).

#include <chrono>

#include "config/ability.h"
#include "config/boss.h"
#include "config/calendar.h"
#include "config/guide.h"
#include "config/item.h"
#include "config/monster.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/bosses/DamageTiers.h"
#include "features/bosses/SharedBossPage.h"
#include "features/bosses/WorldBossPaihangPanel.h"
#include "features/bosses/attack.h"
#include "features/bosses/bosses.h"
#include "features/combat/Fights.h"
#include "protocol/palace.h"
#include "rules/bossids.h"
#include "rules/goods.h"
#include "rules/newyearbeast.h"
#include "rules/quality.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"
#include "ui/unwatched.h"

using namespace GameServerMessage;

namespace {

// Festivals follow the time in China, wherever the player is.
DateTime Now() {
  return DateTime::InChina(Main::_instance->GetCurrentTime());
}

int SecondOfDay(const DateTime& time) {
  return time.hour * 3600 + time.minute * 60 + time.second;
}

// --- The heavenly dog, a boss with three stages ---

class TianGouPanel final : public SharedBossPage, public BossPage {
 public:
  bool IsSkip() const override { return TogSkip.IsOn(); }

 private:
  void OnCreate() override { TogSkip.Set(true); }
  void OnUpdateShow(Any, Args) override;
  void OnSecond() override;
  void ShowDamage();
  void UpdateEvent();
  std::string UntilVulnerable(bool isFirstDay) const;
  DamageTiers Tiers() const { return {info, sharesOfDog}; }
  void Claim(int number) { Tiers().Claim(number - 1, firstDog); }
  std::string WhyNoFight() const;
  void OnfightBtnBtnClick() {
    if (AttackBoss(info.bossID, !IsSkip()) && !IsSkip()) Hide();
  }
  void OnInfoBtnClick();

  Group title{this, "title"};  // in the place of `leftTime` as long as there is no dog
  Nested<BossCard> card{this, "boss"};
  Label leftTime{this, "leftTime"};
  Label TextBaoHuTime{this, "TextBaoHuTime"};
  Label infoText{this, "rewardBg/infoText"};
  Label rateText{this, "rewardBg/rateText"};
  Many<Label> rewardTexts{this, "rewardBg/rewards/text01", 3};
  Many<Label> states{this, "rewardBg/rewards/state01", 3};
  Many<Button> rewards{this,
                       "rewardBg/rewards/reward01",
                       {"领取", "领取", "领取"},
                       &TianGouPanel::Claim,
                       [this](int number) { return Tiers().WhyNoReward(number - 1); }};
  Label lengqueTime{this, "lengqueTimeBg/Text"};
  Toggle TogSkip{this, "TogSkip", "跳过战斗"};
  Button infoBtn{this, "infoBtn", &TianGouPanel::OnInfoBtnClick, "天狗传说"};
  Button paihangBtn{this, "paihangBtn", [] { WorldBossPaihangPanel::Ask(firstDog); }, "伤害排行"};
  Button fightBtn{this, "fightBtn", &TianGouPanel::OnfightBtnBtnClick, "挑战",
                  &TianGouPanel::WhyNoFight};
};

// Shows the heavenly dog, a festival boss, and the rewards for damage to it.
void TianGouPanel::OnUpdateShow(Any, Args) {
  ShowDamage();
  const BossData* row = Row();
  title.SetActive(!row);
  if (!row) return card->Clear("天狗尚未现身", "天狗");  // there is nothing to count down
  const int stage = std::clamp(info.bossID, firstDog, lastDog) - firstDog + 1;
  card->Show(*row, {.hp = info.leftHP,
                    .hpFactor = Strength(),
                    .name = fmt::format("阶段{}:{}", ToolManager::GetNumCN(stage), row->name)});
  OnSecond();  // shows the countdowns
}

// Shows the player's damage to the dog, and the rewards for three shares of its hit points.
void TianGouPanel::ShowDamage() {
  const Inventory* item = Tables().inventory.Find(Goods::moonShard);
  const DamageTiers tiers = Tiers();
  for (int number = 1; number <= std::ssize(sharesOfDog); ++number) {
    const int tier = number - 1;
    rewardTexts[number].SetText("{}\n累计造成总气血伤害达到{:g}%可领取", item ? item->name : "",
                                sharesOfDog.at(tier) * 100);
    states[number].SetText(tiers.StateOf(tier));
  }
  infoText.SetText("我的伤害:{}", ToolManager::NumShow(info.mydamage));
  rateText.SetText(tiers.ShareLine());
}

void TianGouPanel::OnSecond() {
  if (!Row()) return;
  lengqueTime.SetText(CoolDown("挑战", restAfterBoss - SecondsSinceAttack()));
  UpdateEvent();
  LookForNext();  // requests the next boss when it may have come
}

// Shows how long the festival lasts, and how long it takes until players can wound its boss.
void TianGouPanel::UpdateEvent() {
  constexpr int event = 104;
  const Period period(event);
  if (!period.IsOpen())
    leftTime.SetText("活动已结束");
  else if (period.hasEnd)
    leftTime.SetText("活动结束剩余时间:" +
                     ToolManager::GetCommonTimeStateStr(static_cast<int>(period.SecondsLeft())));
  else
    leftTime.SetText("活动时间：" + period.Days());
  const bool isFirstDay = Now().DayText() == period.start.DayText();
  // Players can also attack a boss that is still there after the festival.
  const std::string countdown = period.IsOpen() ? UntilVulnerable(isFirstDay) : "";
  TextBaoHuTime.SetText(countdown.empty() ? "保护结束，玩家可自由攻击天狗" : countdown);
}

std::string UntilDogComes(int seconds) {
  return "距离活动开始：" + (seconds >= 3600 ? fmt::format("{}小时", seconds / 3600) : "") +
         fmt::format("{}分{}秒", seconds / 60 % 60, seconds % 60);
}

// The client knows a boss's full hit points only roughly, so a difference of 5% means nothing.
bool IsWounded(const BossInfo& boss) {
  return double(boss.leftHP) <= 0.95 * double(FullHpOf(boss));
}

// Returns a countdown until players can wound the dog, or "" if they can do it now. Each evening of
// the festival a new dog comes, which can't be wounded in its first minutes.
std::string TianGouPanel::UntilVulnerable(bool isFirstDay) const {
  const int second = SecondOfDay(Now());
  if (second < dogComes)  // from the second day on, players can still wound yesterday's dog
    return isFirstDay ? UntilDogComes(dogComes - second) : "";
  const int left = dogComes + protectedSeconds - second;
  // A wounded dog is yesterday's. The page shows it until the server has sent the new one.
  if (left <= 0 || IsWounded(info)) return "";
  return fmt::format("剩余保护时间:{}分{}秒\n（保护时间内天狗不会损失气血，单次最高伤害计入排行）",
                     left / 60, left % 60);
}

std::string TianGouPanel::WhyNoFight() const {
  return FirstOf({{!Row(), "天狗尚未现身"},
                  {info.leftHP < 1, "天狗已被击败，请下次再来"},
                  {SecondsSinceAttack() < restAfterBoss, "挑战正在冷却中！"}});
}

void TianGouPanel::OnInfoBtnClick() {
  const BossData* row = Row();
  if (!row) return;
  HelpPanel::Instance().Show(row->name + "传说",
                             "天狗传说：\n相传月中有犬，饥则食月。世人鸣锣击鼓，它便吐出月亮，"
                             "换个地方接着吃。\n后来修真者发现，揍它比敲锣管用。",
                             HelpTextLoadType::BossInfo);
}

// --- The snow monster ---

class DaXueGuaiPanel final : public SharedBossPage, public BossPage {
 public:
  bool IsSkip() const override { return TogSkip.IsOn(); }

 private:
  void OnUpdateShow(Any, Args) override;
  void OnSecond() override;
  void ShowProtection();
  std::string WhyNoFight() const;
  void OnButton_atkBtnClick();

  Group title{this, "title"};  // in the place of the quality as long as there is no monster
  Nested<BossCard> card{this, "HpInfoBg"};
  Many<Image> listPinZhi{this, "pinzhi/pinzhi01", 8};
  Label TextBaoHuTime{this, "TextBaoHuTime"};
  Label tiaozhanTips{this, "#tiaozhanTips"};
  Toggle TogSkip{this, "#TogSkip", "跳过战斗"};
  Button paihangBtn{this, "#paihangBtn", [this] { WorldBossPaihangPanel::Ask(info.bossID); },
                    "伤害排行"};
  Button atkBtn{this, "#atkBtn", &DaXueGuaiPanel::OnButton_atkBtnClick, "挑战",
                &DaXueGuaiPanel::WhyNoFight};
};

// Shows the snow monster. The page of the snowmen also needs its hit points.
void DaXueGuaiPanel::OnUpdateShow(Any, Args) {
  const BossData* row = Row();
  for (int quality = Quality::White; quality <= Quality::DarkRed; ++quality)
    listPinZhi[quality].SetActive(row && row->quality == quality);
  title.SetActive(!row);
  if (!row) return card->Clear("雪怪尚未堆成", "雪怪");
  const Monster* monster = MonsterOf(*row);
  card->Show(*row, {.hp = info.leftHP, .name = monster ? monster->name : row->name});
  PassToPanel("XueRenPanel", info.leftHP);
  OnSecond();  // shows the countdowns
}

void DaXueGuaiPanel::OnSecond() {
  if (!Row()) return;
  const bool isAlive = info.leftHP > 0;  // a dead one can't be attacked again
  const int rest = isAlive ? restAfterBoss - SecondsSinceAttack() : 0;
  tiaozhanTips.SetText(rest > 0 ? fmt::format("{}秒后可挑战", rest) : "");
  ShowProtection();
  LookForNext();  // requests the next boss when it may have come
}

// The monster comes each evening. Shows until when it can't lose hit points.
void DaXueGuaiPanel::ShowProtection() {
  const int second = SecondOfDay(Now()), left = snowMonsterComes + protectedSeconds - second;
  if (left <= 0)
    TextBaoHuTime.SetText("保护时间结束");
  else if (second < snowMonsterComes)
    TextBaoHuTime.SetText("每晚{}:{:02}起保护{}分钟", snowMonsterComes / 3600,
                          snowMonsterComes / 60 % 60, Numeral(protectedSeconds / 60));
  else
    TextBaoHuTime.SetText(ProtectionLine(left));
}

std::string DaXueGuaiPanel::WhyNoFight() const {
  return FirstOf({{!Row(), "雪怪尚未堆成"},
                  {info.leftHP < 1, "雪怪已被击败，请下次再来"},
                  {SecondsSinceAttack() < restAfterBoss, "挑战正在冷却中！"}});
}

void DaXueGuaiPanel::OnButton_atkBtnClick() {
  if (!IsSkip())
    AttackBoss(info.bossID);
  else if (IsFreeForBoss())
    Model().CTosChallengeBoss(info.bossID, /*menpaiID=*/0).ShowMask();
}

// --- The beast of the New Year, which comes to the player's home ---

class LongMenJinShuPanel final : public BaseUI {
  void OnShow(Any param1, Any param2, Args args) override {
    if (const auto* given = std::any_cast<JinShuBossInfo>(&param1)) _info = *given;
    OnUpdateShow(param2, args);
  }
  void OnUpdateShow(Any, Args) override;
  void OnSecond() override;
  std::string WhyNoFight() const;
  void OnButton_fightBtnClick();
  int SecondsLeft() const;  // until the beast flees
  using Clock = std::chrono::steady_clock;

  Group title{this, "title"};  // in the place of the stars as long as there is no beast
  Nested<BossCard> card{this, "HpInfo"};
  Many<Image> listItems{this, "stars/star1", starsOfBeast};
  Many<Image> pinzhi{this, "pinzhiShowBg/#pinzhi01", 3};
  Label taopaotimeTips{this, "#taopaotimeTips"};
  Label reward01{this, "OhterInfo/#reward01"};
  Label timeTips{this, "OhterInfo/#timeTips"};
  Button fightBtn{this, "OhterInfo/#fightBtn", &LongMenJinShuPanel::OnButton_fightBtnClick, "挑战",
                  &LongMenJinShuPanel::WhyNoFight};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};

  JinShuBossInfo _info;
  Clock::time_point startTime;  // when the player can fight again
};

// Returns the name of a New Year beast, which begins with its ability.
std::string BeastName(const JinShuBossInfo& beast, const BossData& row) {
  constexpr int starsOfLargeBeast = 6;
  const Ability* ability = Tables().abilityData.Find(beast.abilityID);
  std::string name = ability ? ability->name + "·" : "";
  // Only the first beast is called small or large, and only until it has all stars.
  const bool hasAllStars = beast.star >= starsOfBeast;
  if (beast.bossid == newYearBeasts.first && !hasAllStars)
    name += beast.star < starsOfLargeBeast ? "小" : "大";
  return name + row.name;
}

// Shows a New Year beast. With each star, it is larger and stronger.
void LongMenJinShuPanel::OnUpdateShow(Any, Args) {
  const BossData* row = Tables().bossData.Find(_info.bossid);
  const int star = std::clamp(_info.star, 0, starsOfBeast);
  for (int i = 1; i <= starsOfBeast; ++i) listItems[i].SetActive(i <= star);
  // The three badges are for 4 and 5 stars, for 6 and 7, and for 8.
  const int badge = star >= 4 ? star / 2 - 1 : 0;
  for (int each = 1; each <= 3; ++each) pinzhi[each].SetActive(each == badge);
  title.SetActive(!row);
  if (!row) return card->Clear("锦鲤还没游到龙门", "龙门");  // no beast has come yet
  const MapData* map = Tables().mapData.Find(row->mapid);
  // With its stars, the beast grows from half to full size (1).
  card->Show(*row, {.hp = _info.hp,
                    .hpFactor = StrengthOfBeast(star),
                    .name = BeastName(_info, *row),
                    .desc = map ? map->desc : "",
                    .size = static_cast<float>(starsOfBeast + star) / (2 * starsOfBeast)});
  reward01.SetText("怪物奖励：\n" + row->desc);
  OnSecond();  // shows the countdowns
}

int LongMenJinShuPanel::SecondsLeft() const {
  const BossData* row = Tables().bossData.Find(_info.bossid);
  const int passed =
      _info.createrTime > 0 ? Main::_instance->GetCurrentTime() - _info.createrTime : 0;
  return row ? std::max(row->missSecond - passed, 0) : 0;
}

// Shows when the beast runs away, and when the player can attack again.
void LongMenJinShuPanel::OnSecond() {
  if (!Tables().bossData.Find(_info.bossid)) return;
  const int untilEscape = SecondsLeft();
  const char* label = _info.createrTime > 0 ? "逃跑倒计时：" : "逃跑时间：";
  taopaotimeTips.SetText(untilEscape < 1 ? "已逃走"
                                         : label + ToolManager::GetCommonTimeStateStr(untilEscape));
  const auto untilFight = std::chrono::ceil<std::chrono::seconds>(startTime - Clock::now()).count();
  timeTips.SetText(untilFight > 0 ? fmt::format("{}秒后可挑战", untilFight) : "");
}

std::string LongMenJinShuPanel::WhyNoFight() const {
  return FirstOf({{Clock::now() < startTime, "冷却中"},
                  {!Tables().bossData.Find(_info.bossid), "当前没有可挑战的首领！"},
                  {SecondsLeft() < 1, "已逃走"}});
}

void LongMenJinShuPanel::OnButton_fightBtnClick() {
  const auto fight = Fights::OnJinShuBossBtnClick(_info.bossid, Player().actorID);
  if (!fight) return;
  startTime = Clock::now() + std::chrono::seconds(8);  // The party rests for as long.
  Hide();
  fight.Watch();
}

}  // namespace

void LogicModel::STocUpdateJinShuBossInfo(const TocUpdateJinShuBossInfo& reply) {
  if (!reply.info) return;
  PlayerInfoForSocket::_instance->jinshuInfo = std::make_shared<JinShuBossInfo>(*reply.info);
  MyLauncher::BaseCreatorShow("LongMenJinShuPanel", *reply.info);
}

void RegisterFestivalBosses() {
  MyLauncher::Add<TianGouPanel>("TianGouPanel", "天狗食月");
  MyLauncher::Add<DaXueGuaiPanel>("DaXueGuaiPanel", "大雪怪");
  MyLauncher::Add<LongMenJinShuPanel>("LongMenJinShuPanel", "龙门");
}
