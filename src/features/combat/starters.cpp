#include "config/boss.h"
#include "config/monster.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "core/MessageManger.h"
#include "features/combat/Adventure.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/task.h"
#include "rules/adventure.h"
#include "rules/bossids.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using enum CombatManner;

namespace {

constexpr int firstMapWithSeries = 1031;
const StartedFight notStarted(/*isStarted=*/false);

// Returns why the player hasn't explored this place of the world map yet, or an empty text.
std::string WhyNotExplored(const MapData& map) {
  const auto castle = Player().GetCastleInfo(map.castleID);
  const CastleData* row = Tables().castleData.Find(map.castleID);
  if (!castle || !row) return "当前是探索地图，且找不到地图信息，无法挑战首领！";
  if (castle->openFlag < PlaceState::Open) return "该地图尚未开启！";
  if (row->mapID != map.mapID) return "你当前不在这张地图";
  const bool isExploring = castle->info && castle->info->guajiInfo;
  const int explored = isExploring ? castle->info->guajiInfo->count : 0;
  return explored < row->tansuoTime ? "请等待探索100%" : "";
}

// Returns why the player can't attack the boss of his map now, or an empty text. In a place on the
// world map, he must have explored the place, and have attempts left.
std::string WhyNoBossOfPlace() {
  const MapData* map = Tables().mapData.Find(Player().mapID);
  if (!map || map->type != MapType::WoldPoints) return "";  // other maps have no such conditions
  if (const std::string why = WhyNotExplored(*map); !why.empty()) return why;
  // If the party already fights the boss, the same button begins or ends a series of fights. He can
  // do that at any time.
  if (Adventure::Manner() == FightBoss) return "";
  return Player().worldBoss < 1 ? "首领挑战次数不足" : "";
}

// Returns why the player can neither attack the map's boss nor begin a series of such fights.
std::string WhyNoBossOfMap() {
  if (Adventure::Manner() == ChangeMap) return "正在切换地图，请稍候";
  if (Player().mapID < Player().maxMapID) return "该首领已经被推倒，更换地图请点切换地图按钮";
  const bool isFightingBoss = Adventure::Manner() == FightBoss;
  return isFightingBoss && Player().maxMapID < firstMapWithSeries ? "30级地图解锁连续挑战" : "";
}

// Requests a fight against this boss. If it belongs to a single player, `actorID` is his id.
void AskForBoss(int boss, int menpaiID, int actorID) {
  const bool isBeast = newYearBeasts.Contain(boss);
  if (isBeast || helpBosses.Contain(boss))  // they share a request, and jinshuFlag marks the beast
    Model().CTosFightYuanZhuBoss(actorID, boss, /*jinshuFlag=*/isBeast ? 1 : 0);
  else if (mentorBosses.Contain(boss))
    Model().CtosFightShiTuBoss(actorID);
  else if (coupleBosses.Contain(boss))
    Model().CTosFightTongXinSuoBoss(boss);
  else if (heavenlyDogs.Contain(boss))
    Model().CTosChallengeBoss(firstDog, /*menpaiID=*/0);  // the server knows the present stage
  else
    Model().CTosChallengeBoss(boss, sectGuardians.Contain(boss) ? menpaiID : 0);
}

StartedFight StartBoss(int boss, int menpaiID, int actorID, const char* text,
                       const char* title = "") {
  return Fights::Start({.manner = SelfBoss,
                        .text = text,
                        .title = title,
                        .ask = [=] { AskForBoss(boss, menpaiID, actorID); },
                        .bossID = boss});
}

StartedFight StartNpc(CombatManner manner, int mapID, const char* text, std::function<void()> ask) {
  const MapData* map = Tables().mapData.Find(mapID);
  if (!map) return notStarted;
  return Fights::Start(
      {.manner = manner, .text = text, .ask = std::move(ask), .opponent = map->name, .map = map});
}

}  // namespace

// Shows the fight, if it has started. Afterwards, opens the panel `back` with `param`, and then
// calls openNext.
StartedFight StartedFight::Watch(UIActionPanelCallType back, std::any param,
                                 Callback<> openNext) const {
  if (isStarted) {
    MenuBtn::OnCombatBtnClick();  // opens the page of the fights
    UIAction::setAction(std::move(openNext), back, std::move(param));
  }
  return *this;
}

void StartedFight::Then(Callback<FightEnd> callback) const {
  if (isStarted) Adventure::_instance->HearEnd(std::move(callback));
}

namespace Fights {

StartedFight Start(FightPlan plan) {
  if (!Adventure::_instance || !CheckCurrentFight(plan.manner)) return notStarted;
  const CombatManner manner = plan.manner;
  Adventure::_instance->Begin(std::move(plan));
  return StartedFight(Adventure::Manner() == manner);
}

StartedFight OnSelfBossBtnClick(int bossItemid, int menpaiID) {
  return StartBoss(bossItemid, menpaiID, /*actorID=*/0, "准备挑战首领");
}

StartedFight OnSelfFuqiBossBtnClick(int bossItemid) {
  return StartBoss(bossItemid, /*menpaiID=*/0, /*actorID=*/0, "准备挑战夫妻首领");
}

StartedFight OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID) {
  return StartBoss(yuanzhuBossId, /*menpaiID=*/0, actorID, "挑战援助首领", "准备挑战援助首领");
}

StartedFight OnJinShuBossBtnClick(int yuanzhuBossId, int actorID) {
  return StartBoss(yuanzhuBossId, /*menpaiID=*/0, actorID, "挑战特殊怪物", "准备挑战特殊怪物");
}

StartedFight OnTiaoZhanNpcBtnClick(int mapID) {
  return StartNpc(TiaoZhanNpc, mapID, "即将挑战NPC", {});
}

StartedFight OnTiaoZhanServerNpcBtnClick(int mapID) {
  return StartNpc(TiaoZhanServerNpc, mapID, "准备挑战服务器NPC",
                  [mapID] { Model().CTosFightNpc(mapID); });
}

StartedFight OnTiaoZhanServerYeWaiMonBtnClick(int mapID) {
  return StartNpc(TiaoZhanServerNpc, mapID, "准备挑战野生区域怪物",
                  [mapID] { Model().CtosFightYeWaiMonster(mapID); });
}

StartedFight OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other) {
  const bool isKnown = other.info && other.info->mainInfo;
  return Start({.manner = Pk,
                .text = "准备挑战道友",
                .ask = [id = other.actorID] { Model().CTosPK(id); },
                .opponent = isKnown ? std::string(other.info->mainInfo->name) : ""});
}

StartedFight OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index) {
  const StartedFight fight = Start({.manner = MenpaiDiweiPk, .text = "准备挑战擂台赛道友"});
  if (fight) Model().CTosLeiTaiSaiFight(type, id01, id02, ranktype, index);
  return fight;
}

StartedFight OnTianjiZhizhengBtnClick() {
  return Start({.manner = TianjiZhizheng, .text = "准备挑战天机之争", .ask = [] {
                  Model().CTosFightTianJiZhiZheng();
                }});
}

StartedFight OnFigthFubenBtnClick(int fubenID) {
  const FubenData* row = Tables().fubendata.Find(fubenID);
  if (!row) return notStarted;
  return Start({.manner = Fuben, .text = "进入副本 " + row->name, .dungeon = row});
}

// Starts a fight on the next floor of this tower.
StartedFight OnTiaozhanBtnClick(int challengeID) {
  const ChallengeData* row = Tables().challengeData.Find(challengeID);
  if (!row) return notStarted;
  const auto ask = [challengeID] {
    Model().CTosFightFuBen(GameServerMessage::VQINSTANCETYPE_CHALLENGE, challengeID,
                           /*combatPointNum=*/1);  // always 1: the server knows the next floor
  };
  return Start(
      {.manner = Challenge, .text = "挑战 " + row->name, .ask = ask, .challengeID = challengeID});
}

std::string WhyNoBossFight() {
  const std::string why = WhyNoBossOfPlace();
  return why.empty() ? WhyNoBossOfMap() : why;
}

void OnFightBossBtnClick() {
  if (const std::string why = WhyNoBossOfPlace(); !why.empty()) return MessageManger::Show(why);
  FightBossBtn();
}

void FightBossBtn() {
  if (const std::string why = WhyNoBossOfMap(); !why.empty()) return MessageManger::Show(why);
  if (Adventure::Manner() == FightBoss) return Adventure::_instance->ChangeSeries();
  Start({.manner = FightBoss, .text = "准备挑战首领 ", .ask = [] { Model().CTosFightBoss(); }});
}

std::string WhyNoQuickFight() {
  const bool isLeft = Player().saodangBuyTimes < Player().saodangTimesLimit;
  return isLeft ? "" : "次数不足，无法继续快速战斗！";
}

// Requests a quick fight. If the player can't have one, or can't pay `cost` stones, this tells him
// why, and returns nothing.
std::optional<Request> AskQuickFight(int cost) {
  std::string why = WhyNoQuickFight();
  if (why.empty() && cost > 0 && Player().diamond < cost) why = "灵石不足，无法扫荡";
  if (why.empty()) return Model().CTosQuickFight();
  MessageManger::Show(why);
  return {};
}

// Tells the player the price of a quick fight, and starts it if he agrees.
static void OfferQuickFight() {
  // Each quick fight raises the price, so taps are ignored until the last one has been answered.
  if (Model().Awaits<GameServerMessage::TosQuickFight>()) return;
  if (const std::string why = WhyNoQuickFight(); !why.empty()) return MessageManger::Show(why);
  const int used = Player().saodangBuyTimes, limit = Player().saodangTimesLimit;
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const int price = QuickFightPrice(used);
  const auto fight = [price] {
    if (Player().diamond < price) return MessageManger::Show("灵石不足，无法继续快速战斗！");
    AskQuickFight(price);
  };
  SureDialoguePanel::Show(
      "快速战斗",
      fmt::format("进行{}小时快速战斗，确定继续吗？（{}，可快速战斗次数：{}/{}，本次消耗：{}灵石）",
                  quickFightSeconds / 3600, vip ? vip->name : "", limit - used, limit, price),
      {&Model(), fight});
}

void OnSaodangBtnClick(int cost, bool isSure) {
  if (isSure) return OfferQuickFight();
  AskQuickFight(cost);
}

StartedFight ChanggeMap(const MapData& mapdata) {
  return Start({.manner = ChangeMap, .text = "准备切换地图", .ask = [id = mapdata.mapID] {
                  Model().CTosChangeMap(id);
                }});
}

StartedFight OnChuansongFuMapUseBtnClick() {
  return Start({.manner = ChuansongMap, .text = "准备前往神秘地图"});
}

void ChangeMapForXianFanChgange() {
  if (Adventure::_instance) Adventure::_instance->ChangeWorld();
}

}  // namespace Fights
