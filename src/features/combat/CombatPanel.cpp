#include "features/combat/CombatPanel.h"

#include "battle/CombatManager.h"
#include "config/boss.h"
#include "config/monster.h"
#include "config/ruins.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "features/combat/combatlog.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/UIAction.h"
#include "ui/YinDaoManager.h"
#include "ui/mainscreen/MainTitlePanel.h"
#include "ui/screen.h"

using enum CombatManner;

namespace {

constexpr int retrySeconds = 10;
constexpr int firstMapWithEscape = 1031;
constexpr int partyDungeon = 101;  // a type of dungeons

// By manner: what is said while such a fight runs or is about to, and whether its end can be seen
// at once instead of being given up.
struct MannerTexts {
  const char *running, *prepared;
  bool isSkipped;
};
constexpr MannerTexts texts[] = {
    {nullptr, nullptr, false},
    {"当前正在挑战关底首领，请不要重复挑战", "即将挑战关底首领，请挑战完毕后再进行操作", true},
    {"请副本挑战完毕后再进行操作", "即将挑战副本，请挑战完毕后再进行操作", false},
    {"请副本挑战完毕后再进行操作", "即将挑战副本，请挑战完毕后再进行操作", true},
    {"请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作", false},
    {"请斗法完毕再进行操作", "即将挑战其它道友，请挑战完毕后再进行操作", true},
    {"请门派比斗完毕再进行操作", "即将进行门派比斗，请挑战完毕后再进行操作", true},
    {"请挑战世界首领完毕后再进行操作", "即将挑战世界首领，请挑战完毕后再进行操作", true},
    {"请离开传送地图后再进行操作", "请离开传送地图后再进行操作", false},
    {"正在切换地图，不要重复操作！", "即将切换地图，不要重复操作！", false},
    {"请完成天机之争挑战后再进行操作！", "即将挑战天机之争玩法，请挑战完毕后再进行操作", true},
    {"请挑战完毕再进行操作", "即将进行挑战，请挑战完毕再进行操作", true},
    {"请挑战完毕再进行操作", "即将进行挑战，请挑战完毕再进行操作", true},
    {"请遗迹副本挑战完毕后再进行操作", "即将挑战遗迹副本，请挑战完毕后再进行操作", true},
    {"请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作", false},
    {"请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作", false},
};

const MannerTexts& TextsOf(CombatManner manner) {
  return texts[static_cast<int>(manner)];
}

const MapData* MapOf(int id) {
  return Tables().mapData.Find(id);
}

}  // namespace

std::string Trial::Name() const {
  const auto* row = Tables().WuJinShiLianAddAttributes.Find(kind + 1);
  return fmt::format("{}第{}层", row ? row->name : "", floor);
}

float Trial::Strength() const {
  const WuJinShiLianRate* row = Tables().WuJinShiLianRates.Find(floor);
  return row ? 1 + static_cast<float>(row->baseRate) / 10000 : 1;
}

void CombatPanel::OnCreate() {
  log.Object().GetOrAdd<CombatInfoTextShow>();
  static CombatManager fights;
  CombatManager::_instance = &fights;
  fights.onFinished.Add({this, [this] {
                           // Another fight may have come between.
                           if (isLocalCombat) SetCombatInfoAndShowCombat();
                         }});
  replay->finished = {this, &CombatPanel::OnReplayed};
  team->unseen = {this, [this] { hongdian.SetActive(true); }};

  const auto guide = [this](YinDaoBtnName key, const Button& button, auto action) {
    YinDaoManager::AddYingDaoBtn(key, button, {this, action});
  };
  guide(YinDaoBtnName::TiaoZhanShouLing, fightBossBtn, &CombatPanel::OnFightBossBtnClick);
  guide(YinDaoBtnName::KuaiSuZhanDou, saodangBtn, [this] { OnSaodangBtnClick(50, true); });
  guide(YinDaoBtnName::QieHuanMap, changeMapBtn, &CombatPanel::OnChangeMapBtnClick);
  guide(YinDaoBtnName::TanSuoMap, tansuoInfoBtn, &CombatPanel::OnTansuoInfoBtnClick);
  guide(YinDaoBtnName::YeWaiShouLing, chatBtn, &CombatPanel::OnChatBtnClick);
  guide(YinDaoBtnName::YaoQing, dujieInfoBtn, &CombatPanel::OnDujieInfoBtnClick);
  guide(YinDaoBtnName::KuaFu, dongfuInfoBtn, &CombatPanel::OnDongfuInfoBtnClick);
}

void CombatPanel::OnFirstFrame() {
  PlayerInfoForSocket::_instance->SetVipData();
  mapID = Player().chuansongMapID > 0 ? Player().chuansongMapID : Player().mapID;
  OnBattleInfoShowBtnClick();
  UpdateShowXianJieOrRenJianForChange();
  CloseMengXinBtn(LocalCacheData::Is_CloseMengXinBtn);
  SetFightCombatToServer();
}

void CombatPanel::OnSecond() {
  if (isWaitNextCombat) {
    --secondsLeft;
    daojishiText.SetText(std::to_string(std::max(secondsLeft, 0)));
    if (secondsLeft > 0)
      return TellWaiting(fmt::format("寻找怪物中...({})", secondsLeft), WaitShowMode::WaitTime);
    TellWaiting("寻找怪物中(0)", WaitShowMode::WaitTime);
    isWaitNextCombat = false;
    daojishiText.SetText("");
    SetFightCombatToServer();
  } else if (isConnectServerFight) {
    CombatInfoTextShow::WaitShow(fmt::format("正在尝试请求服务器数据...({})", --secondsLeft),
                                 WaitShowMode::ConnectServer);
    if (secondsLeft > 0) return;
    // What only the server can begin isn't awaited for ever: it may have refused.
    if (!CanAsk()) ChongzhiMap();
    SetFightCombatToServer();
  }
}

// Shows the next fight that the server has sent, or begins a new one.
void CombatPanel::SetFightCombatToServer() {
  if (!fightInfos.empty()) return ShowServerFight();
  if (combatManner == Normal && Player().chuansongMapID > 0) {
    nextCombatManner = ChuansongMap;
    mapID = Player().chuansongMapID;
  }
  combatManner = nextCombatManner;
  if (combatManner == WuJinShiLian) {
    const int kind = Preferences::Get("wuJinShiLianType");
    const auto floor = Player().wujinlianyufloors.find(kind);
    aim.trial = {kind, floor == Player().wujinlianyufloors.end() ? 0 : floor->second};
  }
  RequestFight();
}

void CombatPanel::ShowServerFight() {
  isLocalCombat = false;
  auto record = std::make_shared<CombatInfo>();
  record->SerServerInfo(fightInfos.front());
  fightInfos.pop_front();
  lastRecord =
      GetRecord(*record, rewardInfos.empty() ? Maybe<TocFightReward>{} : Maybe(rewardInfos.front()),
                fightInfos.empty() ? paramRewards : Maybe<TocFightReward>{});
  CombatManager::_instance->combatInfo = std::move(record);
  SetCombatInfoAndShowCombat();
}

// The others begin when the server says so.
bool CombatPanel::CanAsk() const {
  return combatManner != DuorenFuben && combatManner != MenpaiDiweiPk &&
         combatManner != RoomYiJiFuben && combatManner != FengShenBang &&
         (combatManner != WuJinShiLian || aim.trial.floor > 0);
}

void CombatPanel::RequestFight() {
  isLocalCombat = false;
  LogicModel& model = Model();
  switch (combatManner) {
    case Normal:
    case Fuben:
    case ChuansongMap:
    case TiaoZhanNpc:
      return SetLocalCombatPointData(combatManner);
    case FightBoss:
      model.CTosFightBoss();
      break;
    case Challenge:
      model.CTosFightFuBen(GameServerMessage::VQINSTANCETYPE_CHALLENGE, aim.challengeID, 1);
      break;
    case Pk:
      if (aim.pkViewInfo) model.CTosPK(aim.pkViewInfo->actorID);
      break;
    case SelfBoss:
      RequestBoss();
      break;
    case ChangeMap:
      if (aim.changemapdata) model.CTosChangeMap(aim.changemapdata->mapID);
      break;
    case TianjiZhizheng:
      model.CTosFightTianJiZhiZheng();
      break;
    case TiaoZhanServerNpc:
      if (!aim.changemapdata) break;
      if (aim.isWild)
        model.CtosFightYeWaiMonster(aim.changemapdata->mapID);
      else
        model.CTosFightNpc(aim.changemapdata->mapID);
      break;
    case WuJinShiLian:
      if (CanAsk()) model.CTosFightWuJinShiLian(aim.trial.floor, aim.trial.kind + 1);
      break;
    default:
      break;
  }
  isConnectServerFight = true;
  secondsLeft = retrySeconds;
}

// The kinds of bosses lie in ranges of their ids.
void CombatPanel::RequestBoss() {
  LogicModel& model = Model();
  const int boss = aim.selfBossItemid;
  const auto isIn = [boss](int first, int last) { return boss >= first && boss <= last; };
  if (isIn(2000, 2999))
    model.CTosFightYuanZhuBoss(aim.actorID, boss, 0);
  else if (isIn(6000, 6999))
    model.CtosFightShiTuBoss(aim.actorID);
  else if (isIn(7000, 7999))
    model.CTosFightTongXinSuoBoss(boss);
  else if (isIn(13001, 13999))
    model.CTosFightYuanZhuBoss(aim.actorID, boss, 1);
  else if (isIn(8000, 8003))
    model.CTosChallengeBoss(8001, 0);
  else
    model.CTosChallengeBoss(boss, isIn(10001, 10999) ? aim.selfBossMenPaiID : 0);
}

void CombatPanel::SetLocalCombatPointData(CombatManner manner) {
  const MapData* map = MapOf(Player().mapID);
  bool isContinued = false;
  size_t chosen = 0;
  if (manner == ChangeMap) SetManner(manner = Normal);
  if (manner == Fuben && aim.fubenData) {
    map = MapOf(aim.fubenData->mapid);
    chosen = fubenIndex;
    isContinued = fubenIndex >= 1 && !aim.fubenData->isHuixue;
  } else if (manner == ChuansongMap) {
    map = MapOf(Player().chuansongMapID);
  } else if (manner == TiaoZhanNpc) {
    map = aim.changemapdata;
  }
  if (!map || map->combatPointIDs.empty() || !Player().character01) {
    Log::Error("there is nothing to fight on map {}", map ? map->mapID : 0);
    return SetFailedResultNoTips();
  }
  const bool isDrawn = manner == Normal || manner == ChuansongMap;
  const int point = isDrawn ? ToolManager::RandomFromWeight(map->combatPointIDs, map->weightArr)
                            : map->combatPointIDs.at(chosen);
  combatpoint = &Tables().combatPoint[point];
  isLocalCombat = true;
  CombatManager::_instance->StartAttackJust(CombatSpecialManner::Normal, manner, *combatpoint,
                                            map->mapID, isContinued);
}

void CombatPanel::SetCombatInfoAndShowCombat() {
  const Shared<CombatInfo> record = CombatManager::_instance->combatInfo;
  isWaitNextCombat = isConnectServerFight = false;
  mapID = record->MapID;
  const bool hasPoint =
      combatManner != Pk && combatManner != MenpaiDiweiPk && combatManner != TianjiZhizheng;
  combatpoint = hasPoint ? Tables().combatPoint.Find(record->combatPointID) : nullptr;
  SetFindCombatpointText();
  CheckYinDaoGameOb();
  replay->SetCombatMode(ModeOf(combatManner));
  replay->SetCombatShowStart(record);
}

void CombatPanel::SetFindCombatpointText() {
  daojishiText.SetText("");
  const auto found = [](const std::string& name) { return "你发现了 " + name + " 并发起了攻击"; };
  switch (combatManner) {
    case Pk:
      CombatInfoTextShow::WaitShow("准备斗法", WaitShowMode::ConnectServer);
      return Tell(found(OpponentName()));
    case MenpaiDiweiPk:
      CombatInfoTextShow::WaitShow("争夺职位", WaitShowMode::ConnectServer);
      return Tell("你发起了攻击");
    case TianjiZhizheng:
      CombatInfoTextShow::WaitShow("天机之争，争夺天机", WaitShowMode::WaitTime);
      return Tell(found(OpponentName()));
    default:
      break;
  }
  if (aim.fubenData)
    CombatInfoTextShow::Add(fmt::format("{}第{}场战斗", aim.fubenData->name, fubenIndex + 1));
  if (combatpoint) TellWaiting(found(PointName()), WaitShowMode::ConnectServer);
}

CombatMode CombatPanel::ModeOf(CombatManner manner) const {
  switch (manner) {
    case Fuben: {
      const int type = aim.fubenData ? aim.fubenData->type : 0;
      return type >= 11 && type <= 19 ? CombatMode::FubenHuodong : CombatMode::Fuben;
    }
    case DuorenFuben:
      return CombatMode::DuorenFuben;
    case Challenge:
    case WuJinShiLian:
      return CombatMode::Challenge;
    case SelfBoss:
      return CombatMode::SelfBoss;
    default:
      return CombatMode::Guaji;
  }
}

// How long the party rests before the next fight.
float CombatPanel::RestSeconds() const {
  switch (ModeOf(nextCombatManner)) {
    case CombatMode::Fuben:
    case CombatMode::FubenHuodong:
      return 1;
    case CombatMode::Challenge:
      return Player().kuaisuTiaozhanTequan == 1 && LocalCacheData::quickFightEffect
                 ? 1
                 : static_cast<float>(Player().waitTime);
    case CombatMode::SelfBoss:
      return aim.selfBossItemid > 13000 && aim.selfBossItemid < 14000 ? 8 : 2;
    case CombatMode::DuorenFuben:
      return 2;
    default:
      return static_cast<float>(Player().waitTime);
  }
}

void CombatPanel::SetWaitNextCombat(float seconds) {
  isConnectServerFight = false;
  isWaitNextCombat = true;
  secondsLeft = std::max(1, static_cast<int>(seconds > 0 ? seconds : RestSeconds()));
  CombatInfoTextShow::Add("");
  if (MainTitlePanel::_instance) MainTitlePanel::_instance->UpdateShowMapInfo();
}

// Back to the adventure, and to the screen that the fight was started from.
void CombatPanel::ChongzhiMap() {
  fightInfos.clear();
  const bool isAway = Player().chuansongMapID > 0;
  SetManner(isAway ? ChuansongMap : Normal);
  mapID = isAway ? Player().chuansongMapID : Player().mapID;
  lianXuFightBoss = -1;
  fightBossBtn.SetText("挑战首领");
  CheckYinDaoGameOb();
  UIAction::Call();
}

void CombatPanel::EndFuben() {
  ChongzhiMap();
  fubenIndex = 0;
  aim.fubenData = nullptr;
  aim.yijiData = nullptr;
  Model().isFightingDuorenFuben = false;
}

std::string CombatPanel::PointName() const {
  return combatpoint ? combatpoint->name : "";
}

std::string CombatPanel::OpponentName() const {
  if (combatManner == Pk && aim.pkViewInfo && aim.pkViewInfo->info &&
      aim.pkViewInfo->info->mainInfo)
    return ToolManager::GetUTF8Str(aim.pkViewInfo->info->mainInfo->name);
  const auto& contest = Player().tianJiZhiZhengInfo;
  if (combatManner == TianjiZhizheng && contest && contest->data && contest->data->actorData) {
    const auto& opponent = *contest->data->actorData;
    const CombatPoint* npc = opponent.bIsNpc ? Tables().combatPoint.Find(opponent.id) : nullptr;
    return npc ? npc->name : ToolManager::GetUTF8Str(opponent.name);
  }
  return {};
}

bool CombatPanel::CheckCurrentFight(CombatManner chosen, bool returnMsg) {
  if (!_instance) return true;
  const CombatManner running = _instance->combatManner, prepared = _instance->nextCombatManner;
  const auto refuse = [returnMsg](const char* text) {
    if (returnMsg) MessageManger::Show(text);
    return false;
  };
  if (running != Normal && (running != FightBoss || chosen == FightBoss))
    return refuse(TextsOf(running).running);
  if (prepared == Normal) return true;
  if (prepared == FightBoss && chosen == FightBoss)
    return refuse("即将挑战关底首领，请不要重复挑战");
  return refuse(TextsOf(prepared).prepared);
}

void CombatPanel::CheckYinDaoGameOb() {
  levaeBtn.SetActive(combatManner == ChuansongMap);
  chatBtn.SetActive(combatManner != ChuansongMap);
  yindaoGameOb.SetActive(combatManner == Normal && panel_combatInfo.IsActive() &&
                         !LocalCacheData::hideTuiTuReward && Player().XianFanMapFlag == 0 &&
                         Player().mapID == Player().maxMapID);
  const bool isGivenUp = combatManner == Fuben || combatManner == Challenge ||
                         combatManner == WuJinShiLian || combatManner == FengShenBang;
  escapeBtn.SetText(isGivenUp ? "逃跑" : "跳过");
  escapeBtn.SetActive(combatManner != Normal && Player().maxMapID >= firstMapWithEscape);
}

void CombatPanel::Escape(bool isSure) {
  if (!isSure) {
    const auto ask = [this](const char* title, const char* text) {
      SureDialoguePanel::Show(title, text, {this, [this] { Escape(true); }});
    };
    if (combatManner == Fuben || combatManner == Challenge || combatManner == WuJinShiLian)
      return ask("逃跑", "确定逃跑吗？逃跑后所有战斗收益都没有！");
    if (combatManner == ChuansongMap)
      return ask("离开", "确定离开吗？离开后需要重新获取传送符方能来到此地！");
    return ask("跳过", "确定跳过战斗吗？");
  }
  escapeBtn.SetActive(false);
  if (isWaitNextCombat && combatManner != ChuansongMap) {
    Tell("寻怪中止，你逃跑了！");
    EndFuben();
    aim = {};
    return SetWaitNextCombat();
  }
  // What the server has already fought out ends as it did.
  if (TextsOf(combatManner).isSkipped && replay->IsRunning()) {
    Tell("跳过战斗过程...");
    return replay->SkipCombatShowResult();
  }
  if (combatManner == Fuben && aim.fubenData && aim.fubenData->type == partyDungeon) {
    Tell("你离开了副本！");
    LeaveTeam();
  } else if (combatManner != ChangeMap) {
    Tell("挑战失败，你逃跑了！");
    if (combatManner == Fuben && aim.fubenData)
      Model().CTosNewSingleInstanceReward(aim.fubenData->fubenid, 1, false);
  }
  replay->SetEscapeInCobatUIShow();
  if (combatManner != Normal && combatManner != ChuansongMap) EndFuben();
  SetWaitNextCombat();
  if (MainTitlePanel::_instance) MainTitlePanel::_instance->UpdateShow();
}

void CombatPanel::LeaveTeam() {
  const bool isOfAllServers = Player().kuaFuTeamID > 0;
  const int id = isOfAllServers ? Player().kuaFuTeamID : Player().teamID;
  if (id > 0)
    Model().CTosMultipleInstanceTeamOp(id, aim.fubenData->fubenid, Player().actorID,
                                       GameServerMessage::VQTeamOpTYPE_LEAVE, "", "",
                                       isOfAllServers, "", 0, 0);
}

void CombatPanel::ZhongduanCombat(const std::string& showTips) {
  if (!showTips.empty()) Tell(showTips);
  replay->SetEscapeInCobatUIShow();
  aim.changemapdata = nullptr;
  EndFuben();
  SetWaitNextCombat();
  if (MainTitlePanel::_instance) MainTitlePanel::_instance->UpdateShow();
}

void CombatPanel::OnMapChanged() {
  isConnectServerFight = false;
  if (MainTitlePanel::_instance) MainTitlePanel::_instance->UpdateShowMapInfo();
  SetLocalCombatPointData(ChangeMap);
}

void CombatPanel::OnRefused(int code) {
  constexpr int enoughForToday = 1528;
  if (code == enoughForToday) Tell(TextManager::SetRedColor("今日打怪数量上限，无法获得收益"));
  // What is being shown goes on: somebody else asked for another fight.
  if (replay->IsRunning()) return;
  if (code != enoughForToday) {
    if (combatManner == MenpaiDiweiPk) {
      CombatInfoTextShow::Add("战斗轮空，胜利。");
      MessageManger::Show("战斗轮空，直接获胜");
    }
    aim = {};
    SetManner(Normal);
  }
  UIAction::Call();
  SetWaitNextCombat();
}

void CombatPanel::OnBye() {
  constexpr const char* text = "本场轮空，直接胜利！";
  CombatInfoTextShow::WaitShow(text, WaitShowMode::ConnectServer);
  MainTitlePanel::CombatInfoTextShowAdd(text);
  ChongzhiMap();
  SetWaitNextCombat();
}

// Replaces what waits, and shows the first fight at once.
void CombatPanel::SetFightInfos(std::vector<TocFight> fights, std::vector<TocFightReward> rewards,
                                Maybe<TocFightReward> paramReward) {
  replay->SetEscapeInCobatUIShow();
  fightInfos.assign(std::make_move_iterator(fights.begin()), std::make_move_iterator(fights.end()));
  rewardInfos.assign(rewards.begin(), rewards.end());
  paramRewards = std::move(paramReward);
  isWaitNextCombat = isConnectServerFight = false;
  CheckYinDaoGameOb();
  SetFightCombatToServer();
}

// The fights of a run up to the one that was lost.
static std::vector<GameServerMessage::TocFight> FightsOf(
    const GameServerMessage::TocFightFuBen& run) {
  int count = static_cast<int>(run.indexs.size());
  if (run.failIndex != -1 && !run.indexs.empty()) count = run.failIndex - run.indexs[0] + 1;
  count = std::clamp(count, 0, static_cast<int>(run.fightInfos.size()));
  return {run.fightInfos.begin(), run.fightInfos.begin() + count};
}

void CombatPanel::SetTocFightFuben(const GameServerMessage::TocFightFuBen& l) {
  if (l.fubenType == GameServerMessage::VQINSTANCETYPE_SINGLE && !l.indexs.empty())
    fubenIndex = l.indexs[0];
  SetFightInfos(FightsOf(l), l.fightRewards, l.paramRewards);
}

void CombatPanel::SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& l) {
  if (!l.fightInfo) return;
  const GameServerMessage::TocFightFuBen& run = *l.fightInfo;
  const CsvManager& tables = Tables();
  const bool isRoom = l.fubenTypeFlag != 0;
  const CombatManner manner = isRoom ? RoomYiJiFuben : DuorenFuben;
  const FubenData* dungeon = isRoom ? nullptr : tables.fubendata.Find(run.fubenid);
  const YiJiTanXianData* room = isRoom ? tables.yiJiTanXianDatas.Find(run.fubenid) : nullptr;
  const bool hasNoParts = dungeon && (dungeon->type == 103 || dungeon->type == 104);
  const bool isNew = combatManner != manner || !Model().isFightingDuorenFuben || hasNoParts ||
                     run.indexs.empty() || run.indexs[0] == 0;
  if (!isNew) {
    // The next part of a run that is being watched.
    for (auto& fight : FightsOf(run)) fightInfos.push_back(std::move(fight));
    rewardInfos.insert(rewardInfos.end(), run.fightRewards.begin(), run.fightRewards.end());
    paramRewards = run.paramRewards;
    if (!replay->IsRunning() && !isWaitNextCombat) SetFightCombatToServer();
    return;
  }
  aim = {.fubenData = dungeon, .yijiData = room};
  SetManner(manner);
  Model().isFightingDuorenFuben = true;
  const std::string text = "准备进入副本 " + (dungeon ? dungeon->name
                                              : room  ? room->name
                                                      : std::string());
  if (isWaitNextCombat)
    CombatInfoTextShow::Add("寻怪中断，" + text);
  else
    for (const std::string& line : {std::string(), std::string("战斗中断"), text})
      CombatInfoTextShow::Add(line);
  MainTitlePanel::CombatInfoTextShowAdd(isWaitNextCombat ? "寻怪中断" : "战斗中断");
  SetFightInfos(FightsOf(run), run.fightRewards, run.paramRewards);
}

void CombatPanel::SetTocFightPosTiaozhan(const TocFight& tocfight) {
  if (!isWaitNextCombat)
    for (const char* line : {"", "战斗中断"}) CombatInfoTextShow::Add(line);
  MainTitlePanel::CombatInfoTextShowAdd(isWaitNextCombat ? "寻怪中断" : "战斗中断");
  SetManner(MenpaiDiweiPk);
  SetFightInfos({tocfight});
}

void CombatPanel::SetTrial(Trial trial) {
  aim = {.trial = trial};
  SetManner(WuJinShiLian);
}

const Trial* CombatPanel::CurrentTrial() {
  return Manner() == WuJinShiLian ? &_instance->aim.trial : nullptr;
}
