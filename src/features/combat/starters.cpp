// The fights that other screens start.

#include "config/boss.h"
#include "config/monster.h"
#include "config/vip.h"
#include "config/worldmap.h"
#include "core/MessageManger.h"
#include "features/combat/CombatPanel.h"
#include "features/combat/combatlog.h"
#include "player/records/dungeon.h"
#include "protocol/castle.h"
#include "protocol/task.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/screen.h"

using enum CombatManner;

namespace {

constexpr int seriesLength = 10;
constexpr int firstMapWithSeries = 1031;

// Two hours of the adventure at once cost more each time.
int SaodangCost(int times) {
  constexpr int costs[] = {0, 20, 40, 60, 80, 100, 100, 100, 100};
  return times < static_cast<int>(std::size(costs)) ? costs[std::max(times, 0)] : 200;
}

// The map's boss of a place on the world map waits until the place is explored.
const char* WhyNoBoss(const MapData& map) {
  if (map.type != MapType::WoldPoints) return nullptr;
  const auto castle = Player().GetCastleInfo(map.castleID);
  const CastleData* row = Tables().castleData.Find(map.castleID);
  if (!castle || !row) return "当前是探索地图，且找不到地图信息，无法挑战首领！";
  if (castle->openFlag < 2) return "该地图尚未开启！";
  if (row->mapID != map.mapID) return "你当前不在这张地图";
  const bool isExploring = castle->info && castle->info->guajiInfo;
  const int explored = isExploring ? castle->info->guajiInfo->count : 0;
  return explored < row->tansuoTime ? "请等待探索100%" : nullptr;
}

}  // namespace

// The party hears of it in the middle of a fight, or while it looks for one.
void CombatPanel::TellBegin(const std::string& text, const std::string& title) {
  if (isWaitNextCombat) {
    CombatInfoTextShow::WaitShow(text, WaitShowMode::WaitTime);
    MainTitlePanel::CombatInfoTextWaitShow(title.empty() ? text : title, false);
  } else {
    for (const std::string& line : {std::string("战斗中断"), std::string(), text})
      CombatInfoTextShow::Add(line);
    MainTitlePanel::CombatInfoTextShowAdd("战斗中断");
  }
  isWaitNextCombat = false;
  daojishiText.SetText("");
}

void CombatPanel::Begin(CombatManner manner, FightAim newAim, const std::string& text,
                        const std::string& title) {
  replay->SetEscapeInCobatUIShow();
  MenuBtn::isCobatPanelShow = true;
  fightInfos.clear();
  rewardInfos.clear();
  paramRewards = {};
  aim = std::move(newAim);
  fubenIndex = 0;
  SetManner(manner);
  TellBegin(text, title);
  RequestFight();
  CheckYinDaoGameOb();
}

void CombatPanel::BeginBoss(int boss, int menpaiID, int actor, const std::string& text,
                            const std::string& title) {
  if (!CheckCurrentFight(SelfBoss)) return;
  Begin(SelfBoss, {.selfBossItemid = boss, .selfBossMenPaiID = menpaiID, .actorID = actor}, text,
        title);
}

void CombatPanel::OnSelfBossBtnClick(int bossItemid, int menpaiID) {
  BeginBoss(bossItemid, menpaiID, 0, "准备挑战首领");
}

void CombatPanel::OnSelfFuqiBossBtnClick(int bossItemid) {
  BeginBoss(bossItemid, 0, 0, "准备挑战夫妻首领");
}

void CombatPanel::OnYuanZhuBossBtnClick(int yuanzhuBossId, int actorID) {
  BeginBoss(yuanzhuBossId, 0, actorID, "挑战援助首领", "准备挑战援助首领");
}

void CombatPanel::OnJinShuBossBtnClick(int yuanzhuBossId, int actorID) {
  BeginBoss(yuanzhuBossId, 0, actorID, "挑战特殊怪物", "准备挑战特殊怪物");
}

void CombatPanel::OnTiaoZhanNpcBtnClick(int mapID) {
  Begin(TiaoZhanNpc, {.changemapdata = Tables().mapData.Find(mapID)}, "即将挑战NPC");
}

void CombatPanel::OnTiaoZhanServerNpcBtnClick(int mapID) {
  Begin(TiaoZhanServerNpc, {.changemapdata = Tables().mapData.Find(mapID)}, "准备挑战服务器NPC");
}

void CombatPanel::OnTiaoZhanServerYeWaiMonBtnClick(int mapID) {
  Begin(TiaoZhanServerNpc, {.changemapdata = Tables().mapData.Find(mapID), .isWild = true},
        "准备挑战野生区域怪物");
}

void CombatPanel::OnPkBtnClick(const GameServerMessage::TocViewOtherInfo& other) {
  Begin(Pk, {.pkViewInfo = std::make_shared<GameServerMessage::TocViewOtherInfo>(other)},
        "准备挑战道友");
}

void CombatPanel::OnLeiTaiSaiPkBtnClick(int type, int id01, int id02, int ranktype, int index) {
  Begin(MenpaiDiweiPk, {}, "准备挑战擂台赛道友");
  Model().CTosLeiTaiSaiFight(type, id01, id02, ranktype, index);
}

void CombatPanel::OnTianjiZhizhengBtnClick() {
  Begin(TianjiZhizheng, {}, "准备挑战天机之争");
}

void CombatPanel::OnFigthFubenBtnClick(int fubenID) {
  const FubenData* row = Tables().fubendata.Find(fubenID);
  if (!row || !CheckCurrentFight(Fuben)) return;
  Begin(Fuben, {.fubenData = row}, "进入副本 " + row->name);
}

void CombatPanel::OnChuansongFuMapUseBtnClick() {
  if (CheckCurrentFight(ChuansongMap)) Begin(ChuansongMap, {}, "准备前往神秘地图");
}

void CombatPanel::OnTiaozhanBtnClick(int challengeID) {
  const ChallengeData* row = Tables().challengeData.Find(challengeID);
  if (!row || !CheckCurrentFight(Challenge)) return;
  Begin(Challenge, {.challengeID = challengeID}, "挑战 " + row->name);
}

void CombatPanel::OnFightBossBtnClick() {
  const MapData* map = Tables().mapData.Find(Player().mapID);
  if (!map) return;
  if (const char* reason = WhyNoBoss(*map)) return MessageManger::Show(reason);
  FightBossBtn();
}

void CombatPanel::FightBossBtn() {
  if (Player().mapID < Player().maxMapID)
    return MessageManger::Show("该首领已经被推倒，更换地图请点切换地图按钮");
  if (combatManner == FightBoss) {
    if (Player().maxMapID < firstMapWithSeries) return MessageManger::Show("30级地图解锁连续挑战");
    const bool begins = lianXuFightBoss < 0;
    lianXuFightBoss = begins ? seriesLength : -1;
    fightBossBtn.SetText(begins ? fmt::format("({})取消", seriesLength) : "连续挑战");
    return MessageManger::Show(begins ? "开始连续挑战，一共10次" : "结束连续挑战");
  }
  if (!CheckCurrentFight(FightBoss)) return;
  Begin(FightBoss, {}, "准备挑战首领 ");
  fightBossBtn.SetText("连续挑战");
}

void CombatPanel::OnSaodangBtnClick(int cost, bool isSure) {
  const int used = Player().saodangBuyTimes, limit = Player().saodangTimesLimit;
  if (used >= limit) return MessageManger::Show("次数不足，无法继续快速战斗！");
  if (!isSure) {
    if (cost != 0 && Player().diamond < cost) return MessageManger::Show("灵石不足，无法扫荡");
    Model().CTosQuickFight();
    return;
  }
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const int price = SaodangCost(used);
  SureDialoguePanel::Show(
      "快速战斗",
      fmt::format("进行2小时快速战斗，确定继续吗？（{}，可快速战斗次数：{}/{}，本次消耗：{}灵石）",
                  vip ? vip->name : "", used, limit, price),
      {this, [this, price] {
         if (Player().diamond < price) return MessageManger::Show("灵石不足，无法继续快速战斗！");
         OnSaodangBtnClick(price, false);
       }});
}

void CombatPanel::ChanggeMap(const MapData& mapdata) {
  if (CheckCurrentFight(ChangeMap)) Begin(ChangeMap, {.changemapdata = &mapdata}, "准备切换地图");
}

void CombatPanel::ChangeMapForXianFanChgange() {
  if (combatManner != Normal) return;
  replay->SetEscapeInCobatUIShow();
  aim = {};
  lianXuFightBoss = -1;
  TellBegin("准备切换地图", {});
  SetLocalCombatPointData(ChangeMap);
}
