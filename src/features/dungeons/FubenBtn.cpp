#include "features/dungeons/FubenBtn.h"

#include "config/boss.h"
#include "config/cultivationrows.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "features/bosses/attack.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "rules/dungeons.h"
#include "ui/Cost.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

std::string NoRoomForSweep() {
  constexpr int needed = 30;
  const auto room = Player().inventoryNumMax - std::ssize(Player().inventoryItemlist);
  return room < needed ? "背包数量小于30" : "";
}

void FubenBtn::SetFubenBtn(const FubenListData& state) {
  if (std::exchange(fubenid, state.fubenid) != state.fubenid) hardIndex = 0;
  Draw();
}

void FubenBtn::Choose(int difficulty) {
  hardIndex = difficulty;
  Draw();
}

const FubenData* FubenBtn::Row() const {
  return Tables().fubendata.Find(IdOf(std::max(hardIndex, 1)));
}

const FubenListData* FubenBtn::State() const {
  return Find(Player().fubenListData, Row()->fubenid).get();
}

// All difficulties share the daily attempts, which the server sends with the easiest one.
int FubenBtn::TimesLeft() const {
  const auto easiest = Find(Player().fubenListData, fubenid);
  return easiest ? easiest->times : 0;
}

// Shows a dungeon in the chosen difficulty, or in the easiest one until the player has chosen. When
// he has cleared the chosen one, he can sweep it, which brings its rewards without a fight. The row
// of the easiest difficulty says for all of them which realm they require, and their type.
void FubenBtn::Draw() {
  const FubenData& easiest = Tables().fubendata[fubenid];
  const FubenData& row = *Row();
  view.SetPicture("banner " + easiest.name);
  nameText.SetText(row.name);
  powerText.SetText("推荐战斗力：{}", row.power);
  lvText.SetText("等级要求：{}", row.lv);
  const JingJieData* realm =
      easiest.jingJieLv > 0 ? Tables().jingJieData.Find(easiest.jingJieLv) : nullptr;
  costText.SetText("境界要求：" + (realm ? realm->name : "无"));
  descText.SetText("奖励内容：" + row.desc);
  timesText.SetText("剩余次数：{}", TimesLeft());
  ShowDifficulties();
  const bool hasChosen = hardIndex > 0, isCleared = State() && State()->passFlag;
  saodangBtn.SetActive(hasChosen && isCleared && easiest.type != FubenData::OfTeam);
  addTimesBtn.SetActive(easiest.type == FubenData::Ordinary);
}

// Marks the chosen difficulty, makes the others faint, and hides those that the player can't
// choose.
void FubenBtn::ShowDifficulties() {
  const Toggle* toggles[] = {&toggle01, &toggle02, &toggle03};
  for (int difficulty = 1; difficulty <= 3; ++difficulty) {
    const int id = IdOf(difficulty);
    const Toggle& toggle = *toggles[difficulty - 1];
    toggle.SetActive(Tables().fubendata.Find(id) && Player().fubenListData.contains(id));
    const bool isChosen = difficulty == hardIndex, waits = hardIndex == 0;
    toggle.Set(isChosen);
    toggle.Object().SetAlpha(isChosen || waits ? 1 : 0.7f);
  }
}

bool FubenBtn::IsRealmEnough() const {
  return Player().jingjieLevel >= Tables().fubendata[fubenid].jingJieLv;
}

// Returns why the player can't fight in the dungeon now, or an empty text. Before he has chosen a
// difficulty, that is about the easiest one, and a tap asks him to choose.
std::string FubenBtn::WhyNoFight() const {
  const bool isLevelEnough = MainLevel() >= Row()->lv;
  // Without attempts, he can still join a team to help the others. Such dungeons need no realm.
  if (isLevelEnough && Tables().fubendata[fubenid].type == FubenData::OfTeam) return "";
  return FirstOf({{TimesLeft() < 1, "挑战次数不够，无法挑战！"},
                  {!isLevelEnough, "等级不够，无法挑战！"},
                  {!IsRealmEnough(), "境界不足，无法挑战！"}});
}

// Starts the fight. For a dungeon that needs a team, lists the teams of all servers instead.
void FubenBtn::OnFightBtnClick() {
  if (hardIndex == 0) return MessageManger::Show("请先选择难度");
  if (!Fights::CheckCurrentFight(CombatManner::Fuben)) return;
  const FubenData& chosen = *Row();
  const FubenData& easiest = Tables().fubendata[fubenid];  // its type holds for all difficulties
  if (easiest.type == FubenData::OfTeam)
    Model().CTosActorMultipleInstanceTeamData(chosen.fubenid, /*bKuaFu=*/true, TeamFor::Dungeon);
  else
    Fights::OnFigthFubenBtnClick(chosen.fubenid).Watch(UIActionPanelCallType::HomeFuBen);
}

// Returns why the player can't get the dungeon's rewards without a fight now, or an empty text.
std::string FubenBtn::WhyNoSweep() const {
  if (hardIndex == 0) return "请先选择难度";
  const FubenListData* state = State();
  const std::string noRoom = NoRoomForSweep();
  return FirstOf({{Adventure::Manner() == CombatManner::Fuben, "正在挑战副本中，无法扫荡"},
                  {Adventure::Manner() == CombatManner::Challenge, "正在挑战活动中，无法扫荡"},
                  {!state || !state->passFlag, "尚未挑战通关，无法扫荡"},
                  {TimesLeft() < 1, "挑战次数不够，无法扫荡！"},
                  {MainLevel() < Row()->lv, "等级不够，无法扫荡！"},
                  {!IsRealmEnough(), "境界不足，无法扫荡！"},
                  {!noRoom.empty(), noRoom}});
}

// Takes the dungeon's rewards without a fight. Asks first if it costs spirit stones, as in events.
void FubenBtn::OnSaodangBtnClick() {
  // This card can show another dungeon when the player confirms, so `sweep` keeps the id.
  const auto sweep = [id = Row()->fubenid] {
    if (const std::string why = NoRoomForSweep(); !why.empty())
      MessageManger::Show(why);
    else
      Model().CTosSaoDangFuBen(GameServerMessage::VQINSTANCETYPE_SINGLE, id).ShowMask();
  };
  if (Tables().fubendata[fubenid].type == FubenData::Ordinary) return sweep();
  if (!Cost().Diamond(dungeonSweepPrice).CanPay("{}不足，无法扫荡！")) return;
  SureDialoguePanel::Show(
      "副本扫荡",
      fmt::format("活动类副本需要花费灵石x{}方可扫荡一次，是否扫荡？", dungeonSweepPrice),
      "HuodongFubenSaodang", {.action = {this, sweep}});
}

// Asks whether to buy an attempt. The action "buyFubenTimes" checks the limit and runs BuyAttempt.
void FubenBtn::OnAddFightTimesClick() {
  const VipData& vip = Tables().vipData[Player().vipLevel];  // without it, the button is disabled
  const int limit = vip.fubenTimes, left = limit - Player().fubenBuyTimes;
  SureDialoguePanel::Show("购买次数",
                          fmt::format("花费{}灵石购买副本次数1次！（{}，可购买次数：{}/{}）",
                                      dungeonAttemptPrice, vip.name, left, limit),
                          "buyFubenTimes", {.action = {this, &FubenBtn::BuyAttempt}});
}

// Returns why the player can't buy another attempt, or an empty text.
std::string FubenBtn::WhyNoPurchase() const {
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const FubenData* dungeon = Tables().fubendata.Find(fubenid);
  return FirstOf({{!vip || Player().fubenBuyTimes >= vip->fubenTimes, "购买次数已经达到上限！"},
                  {dungeon && MainLevel() < dungeon->lv, "等级不足，无法操作！"},
                  {dungeon && !IsRealmEnough(), "境界不足，无法操作！"},
                  {Player().diamond < dungeonAttemptPrice,
                   fmt::format("灵石不足{}，无法增加", dungeonAttemptPrice)}});
}

void FubenBtn::BuyAttempt() {
  if (const std::string why = WhyNoPurchase(); !why.empty()) return MessageManger::Show(why);
  Model().CTosBuyFuBenTimes(fubenid).ShowMask();
}
