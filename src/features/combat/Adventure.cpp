#include "features/combat/Adventure.h"

#include <cmath>

#include "battle/CombatManager.h"
#include "config/boss.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "features/combat/combatlog.h"
#include "net/reachable.h"
#include "player/LocalCacheData.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "rules/bossids.h"
#include "ui/screen.h"

using enum CombatManner;

namespace {

constexpr int retrySeconds = 10;
constexpr float resultSeconds = 2.2f;  // how long a result is seen before a page covers it

// The toasts for a player who starts a fight while one of the type `manner` is running or prepared.
struct MannerTexts {
  CombatManner manner;
  const char *running, *prepared;
  bool canOnlySkip = true;  // whether the player can't flee, but only skip to the fight's end
};
constexpr MannerTexts texts[] = {
    {FightBoss, "即将挑战关底首领，请挑战完毕后再进行操作",
     "即将挑战关底首领，请挑战完毕后再进行操作"},
    {Fuben, "请副本挑战完毕后再进行操作", "即将挑战副本，请挑战完毕后再进行操作", false},
    {DuorenFuben, "请副本挑战完毕后再进行操作", "即将挑战副本，请挑战完毕后再进行操作"},
    {Challenge, "请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作"},
    {Pk, "请斗法完毕再进行操作", "即将挑战其它道友，请挑战完毕后再进行操作"},
    {MenpaiDiweiPk, "请门派比斗完毕再进行操作", "即将进行门派比斗，请挑战完毕后再进行操作"},
    {SelfBoss, "请挑战世界首领完毕后再进行操作", "即将挑战世界首领，请挑战完毕后再进行操作"},
    {ChuansongMap, "请离开传送地图后再进行操作", "请离开传送地图后再进行操作", false},
    {ChangeMap, "正在切换地图，不要重复操作！", "即将切换地图，不要重复操作！", false},
    {TianjiZhizheng, "请完成天机之争挑战后再进行操作！",
     "即将挑战天机之争玩法，请挑战完毕后再进行操作"},
    {TiaoZhanNpc, "请挑战完毕再进行操作", "即将进行挑战，请挑战完毕再进行操作"},
    {TiaoZhanServerNpc, "请挑战完毕再进行操作", "即将进行挑战，请挑战完毕再进行操作"},
    {RoomYiJiFuben, "请遗迹副本挑战完毕后再进行操作", "即将挑战遗迹副本，请挑战完毕后再进行操作"},
    {WuJinShiLian, "请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作"},
    {FengShenBang, "请当前挑战完毕后再进行操作", "即将进行挑战，请挑战完毕后再进行操作"},
};

const MannerTexts* TextsOf(CombatManner manner) {
  const auto* found = std::ranges::find(texts, manner, &MannerTexts::manner);
  return found == std::end(texts) ? nullptr : found;
}

// Returns false for fights that the server computes.
bool IsComputedByClient(CombatManner manner) {
  return manner == Normal || manner == Fuben || manner == ChuansongMap || manner == TiaoZhanNpc;
}

void AskNextTrial() {
  const int kind = Preferences::Get("wuJinShiLianType");
  const auto& floors = Player().wujinlianyufloors;
  if (floors.contains(kind)) Model().CTosFightWuJinShiLian(floors.at(kind), kind + 1);
}

// Where a team fights: in a dungeon, or in a room of the ruins.
struct TeamPlace {
  CombatManner manner;
  std::string name;
  const FubenData* dungeon = nullptr;  // only for a dungeon
};

// Returns where a team fights. `fubenid` is the number of a dungeon (fuben) or, in the ruins
// (yiji), of a room.
TeamPlace PlaceOf(const GameServerMessage::TocFightDuoRenFuBen& fights) {
  const int id = fights.fightInfo->fubenid;
  if (fights.fubenTypeFlag == TeamFor::Dungeon) {
    const FubenData* dungeon = Tables().fubendata.Find(id);
    return {.manner = DuorenFuben, .name = dungeon ? dungeon->name : "", .dungeon = dungeon};
  }
  const YiJiTanXianData* room = Tables().yiJiTanXianDatas.Find(id);
  return {.manner = RoomYiJiFuben, .name = room ? room->name : ""};
}

}  // namespace

std::string Trial::Name() const {
  const auto* row = Tables().WuJinShiLianAddAttributes.Find(kind + 1);
  return fmt::format("{}第{}层", row ? row->name : "", floor);
}

float Trial::Strength() const {
  return RateOfFloor(Tables(), floor).Times();
}

// Returns the toast for a player who chooses a new fight during the current one.
static const char* WhyBusy(const MannerTexts& current, CombatManner chosen) {
  const Adventure::Stage stage = Adventure::_instance->Now();
  const bool isPrepared = stage == Adventure::Stage::Asking || stage == Adventure::Stage::Searching;
  const bool choosesBossAgain = current.manner == FightBoss && chosen == FightBoss;
  if (!choosesBossAgain) return isPrepared ? current.prepared : current.running;
  return isPrepared ? "即将挑战关底首领，请不要重复挑战" : "当前正在挑战关底首领，请不要重复挑战";
}

// Returns whether a new fight can start now. If not, and if returnMsg is true, a toast says why.
bool Fights::CheckCurrentFight(CombatManner chosen, bool returnMsg) {
  const MannerTexts* current = TextsOf(Adventure::Manner());
  // Fights without such texts, such as those against a map's usual monsters, can be interrupted.
  if (!current) return true;
  if (returnMsg) MessageManger::Show(WhyBusy(*current, chosen));
  return false;
}

// Connects the adventure with the fights that the client computes, and with news from the server.
void Adventure::OnCreate() {
  static CombatManager fights;  // one for the whole run, also after another login
  CombatManager::_instance = &fights;
  const auto showComputedFight = [this] {
    // While the client was computing this fight, another one may have begun.
    if (stage == Stage::Preparing) SetCombatInfoAndShowCombat(CombatManager::_instance->combatInfo);
  };
  fights.onFinished.Add({this, showComputedFight});
  Notifier::Reg("refused", {this, &Adventure::OnErrCode});
  Notifier::Reg(GameServerMessage::VQPROPTYPE_CHUANSONGMAPID, {this, &Adventure::OnFarMapLeft});
}

void Adventure::OnFirstFrame() {
  PlayerInfoForSocket::_instance->SetVipData();
  mapID = Player().chuansongMapID > 0 ? Player().chuansongMapID : Player().mapID;
  if (stage == Stage::Searching) SetFightCombatToServer();
}

void Adventure::Await(Stage newStage) {
  stage = newStage;
  secondsLeft = retrySeconds;
  partOfSecond = 0;
  mayBeRefused = false;
}

void Adventure::OnFrame(float seconds) {
  if ((partOfSecond += seconds) < 1) return;
  partOfSecond = std::fmod(partOfSecond, 1.0f);
  PassSecond();
}

// Called each second. The party searches for its next enemy, or the client awaits the server.
void Adventure::PassSecond() {
  if (stage == Stage::Searching)
    CountDownSearch();
  else if (stage == Stage::Asking)
    CountDownRequest();
  else if (stage == Stage::Rewarding)
    CountDownReward();
}

void Adventure::CountDownSearch() {
  --secondsLeft;
  TellWaiting(secondsLeft > 0 ? fmt::format("寻找怪物中...({})", secondsLeft) : "寻找怪物中(0)",
              WaitShowMode::WaitTime);
  if (secondsLeft <= 0) SetFightCombatToServer();
  changed.Fire();
}

// Writes to the log that the party waits for the server. The next such line replaces this one.
static void TellWhileAsking(const std::string& text) {
  CombatInfoTextShow::WaitShow(text, WaitShowMode::ConnectServer);
}

// Called each second while the party waits for a fight that it has requested from the server.
void Adventure::CountDownRequest() {
  if (Model().bDaunWangChongLian) return;  // the client is reconnecting
  --secondsLeft;
  TellWhileAsking(fmt::format("正在尝试请求服务器数据...({})", secondsLeft));
  if (secondsLeft > 0) return;
  // Fights without `ask` can't be requested again, nor those that the server may have refused.
  const bool asksAgain = plan.ask && !mayBeRefused;
  if (asksAgain)
    SetFightCombatToServer();  // also restarts the countdown
  else if (IsServerReachable())
    EndRefused();  // gives up this fight, so that the party goes on fighting on its map
  else
    GiveUpAsking();  // does the same, and tells the player that the connection is lost
}

// Called each second while the party waits for the reward that it has requested from the server. If
// none comes, it goes on without one. Time without a connection doesn't count.
void Adventure::CountDownReward() {
  if (!IsServerReachable()) return;
  --secondsLeft;
  if (secondsLeft <= 0) EndRefused();
}

// Shows the next fight that the server has sent, or requests a new one.
void Adventure::SetFightCombatToServer() {
  if (!fightInfos.empty()) return ShowServerFight();
  // A transfer charm, for example, takes the player to a far map. Its fights have their own type.
  const bool isOnFarMap = Player().chuansongMapID > 0;
  if (plan.manner == Normal && isOnFarMap) {
    plan.manner = ChuansongMap;
    mapID = Player().chuansongMapID;
  }
  RequestFight();
}

static std::string OpponentOfFloor() {
  const auto& contest = Player().tianJiZhiZhengInfo;
  if (!contest || !contest->data || !contest->data->actorData) return "";
  const auto& opponent = *contest->data->actorData;
  const CombatPoint* npc = opponent.bIsNpc ? Tables().combatPoint.Find(opponent.id) : nullptr;
  return npc ? npc->name : std::string(opponent.name);
}

void Adventure::RequestFight() {
  if (IsComputedByClient(plan.manner)) return SetLocalCombatPointData();
  Await(Stage::Asking);
  if (plan.manner == TianjiZhizheng) plan.opponent = OpponentOfFloor();
  if (plan.ask) plan.ask();
}

// Shows the next fight that the server has sent. The player gets its reward when he has seen it.
void Adventure::ShowServerFight() {
  isLocalCombat = false;
  auto fight = std::make_shared<CombatInfo>();
  fight->SerServerInfo(fightInfos.front());
  fightInfos.pop_front();
  // The page with the log of this fight (lastRecord) already names its rewards. So they are only
  // copied here, and not taken out of rewardInfos.
  Maybe<TocFightReward> reward, finalReward;
  if (!rewardInfos.empty()) reward = rewardInfos.front();
  const bool isLastOfSeries = fightInfos.empty();
  if (isLastOfSeries) finalReward = paramRewards;
  lastRecord = GetRecord(*fight, reward, finalReward);
  SetCombatInfoAndShowCombat(fight);
}

const MapData* Adventure::MapOfFight() const {
  const auto& maps = Tables().mapData;
  if (plan.manner == Fuben && plan.dungeon) return maps.Find(plan.dungeon->mapid);
  if (plan.manner == ChuansongMap) return maps.Find(Player().chuansongMapID);
  if (plan.manner == TiaoZhanNpc) return plan.map;
  return maps.Find(Player().mapID);
}

// Returns where the party fights next. In a dungeon, it goes from one combat point to the other. On
// a map it meets the monsters of a random one. An NPC is always at the first one of his map.
int Adventure::NextPoint(const MapData& map) const {
  if (IsAgainstUsualMonsters())
    return ToolManager::RandomFromWeight(map.combatPointIDs, map.weightArr);
  const bool isInDungeon = plan.manner == Fuben && plan.dungeon;
  return map.combatPointIDs.at(isInDungeon ? fubenIndex : 0);
}

// Lets the client compute the next fight.
void Adventure::SetLocalCombatPointData() {
  const MapData* map = MapOfFight();
  if (!map || map->combatPointIDs.empty() || !Player().character01) {
    Log::Error("there is nothing to fight on map {}", map ? map->mapID : 0);
    return SetFailedResultNoTips(FightEnd::Refused);
  }
  combatpoint = &Tables().combatPoint[NextPoint(*map)];
  isLocalCombat = true;
  stage = Stage::Preparing;
  // In some dungeons (isHuixue), the party recovers its hit points between two fights.
  const bool isInDungeon = plan.manner == Fuben && plan.dungeon;
  const bool keepsWounds = isInDungeon && fubenIndex > 0 && !plan.dungeon->isHuixue;
  CombatManager::_instance->StartAttackJust(CombatSpecialManner::Normal, plan.manner, *combatpoint,
                                            map->mapID, keepsWounds);
}

// Shows a fight that the server has sent or the client has computed. All its steps are in `record`.
void Adventure::SetCombatInfoAndShowCombat(const Shared<CombatInfo>& record) {
  stage = Stage::Fighting;
  awaitedPrize = Prize::None;
  mapID = record->MapID;
  const bool isAgainstPlayer =
      plan.manner == Pk || plan.manner == MenpaiDiweiPk || plan.manner == TianjiZhizheng;
  combatpoint = isAgainstPlayer ? nullptr : Tables().combatPoint.Find(record->combatPointID);
  SetFindCombatpointText(record->isOwn);  // tells the player whom he fights
  changed.Fire();
  showFight(record);
}

// Begins the log of a fight in an arena. Until now, the player has read that it is being prepared.
static void TellFightInArena(const std::string& textBefore) {
  constexpr std::string_view preparing = "准备";
  if (textBefore.starts_with(preparing)) TellWhileAsking(textBefore.substr(preparing.size()));
  Tell("你发起了攻击");
}

// Tells the player whom his party attacks. `isOwn` is false if he only watches others in an arena.
void Adventure::SetFindCombatpointText(bool isOwn) {
  // The last line of the log can be a countdown: until the party finds an enemy, or until the
  // server replies. A new line that is given the same mode replaces it.
  constexpr auto ofSearch = WaitShowMode::WaitTime, ofRequest = WaitShowMode::ConnectServer;
  const auto found = [](const std::string& name) { return "你发现了 " + name + " 并发起了攻击"; };
  switch (plan.manner) {
    case Pk:
      CombatInfoTextShow::WaitShow("准备斗法", ofRequest);
      return Tell(found(OpponentName()));
    case TianjiZhizheng:  // in this contest, fights can follow one another, each after a search
      CombatInfoTextShow::WaitShow("天机之争，争夺天机", ofSearch);
      return Tell(found(OpponentName()));
    case MenpaiDiweiPk:
      if (isOwn) TellFightInArena(plan.text);
      return;
    default:
      if (plan.dungeon)
        CombatInfoTextShow::Add(fmt::format("{}第{}场战斗", plan.dungeon->name, fubenIndex + 1));
      if (combatpoint) TellWaiting(found(PointName()), ofRequest);
  }
}

// Returns whether the party fights the monsters that it meets on a map every few seconds.
bool Adventure::IsAgainstUsualMonsters() {
  return Manner() == Normal || Manner() == ChuansongMap;
}

// Returns the type of the fight, which decides how fast it is shown and how long the party rests.
CombatMode Adventure::Mode() const {
  switch (plan.manner) {
    case Fuben:
      return plan.dungeon && plan.dungeon->IsOfTheDay() ? CombatMode::FubenHuodong
                                                        : CombatMode::Fuben;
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

// Returns for how many seconds the party rests after this fight.
float Adventure::RestSeconds() const {
  const auto usualRest = static_cast<float>(Player().waitTime);
  switch (Mode()) {
    case CombatMode::Fuben:
    case CombatMode::FubenHuodong:
      return 1;
    case CombatMode::Challenge: {
      // A privilege makes challenges as quick as dungeons. The player can switch this off.
      const bool isQuick = Player().kuaisuTiaozhanTequan == 1 && LocalCacheData::quickFightEffect;
      return isQuick ? 1 : usualRest;
    }
    case CombatMode::SelfBoss:
      return RestAfterBoss();
    case CombatMode::DuorenFuben:
      return 2;
    default:
      return usualRest;
  }
}

// Returns for how many seconds the party rests after a fight against a boss, which it may attack
// again.
float Adventure::RestAfterBoss() const {
  constexpr float usualRest = 2;
  constexpr float afterBeast = 8;  // the beast's page also makes the player wait for so long
  const BossData* boss = Tables().bossData.Find(plan.bossID);
  // The guardian of a sect can only be attacked again after a pause. The client knows the server's
  // time only to the second, so the party waits one second more.
  if (boss && boss->type == BossType::MenPaiBoss)
    return std::max(usualRest, static_cast<float>(Player().GetLengQueLeftTime() + 1));
  return newYearBeasts.Contain(plan.bossID) ? afterBeast : usualRest;
}

// Lets the party rest. Then its next fight begins.
void Adventure::SetWaitNextCombat() {
  stage = Stage::Searching;
  awaitedPrize = Prize::None;
  // While the player reads the result, `returnDelay` waits. It then opens the page from which he
  // started the last fight. The next one must not begin before that.
  const bool readsResult = returnDelay.IsWaiting();
  const float shortestRest = readsResult ? std::ceil(resultSeconds) : 1;
  secondsLeft = static_cast<int>(std::max(shortestRest, RestSeconds()));
  partOfSecond = 0;
  CombatInfoTextShow::Add("");
  changed.Fire();
  TellEnd();  // to whoever has started the last fight
}

// Tells whoever has started the last fight how it has ended.
void Adventure::TellEnd() {
  const auto [callback, how] = std::exchange(unreportedEnd, {});
  callback(how);
}

// Ends the current fight. The next one will be against the monsters of the player's map.
void Adventure::ChongzhiMap(FightEnd how) {
  fightInfos.clear();
  // TellEnd calls `plan.onEnd` when all is done, because that callback may start another fight.
  unreportedEnd = {std::move(plan.onEnd), how};
  const bool isOnFarMap = Player().chuansongMapID > 0;
  plan = {};
  plan.manner = isOnFarMap ? ChuansongMap : Normal;  // the fights against a map's monsters
  mapID = isOnFarMap ? Player().chuansongMapID : Player().mapID;
  fubenIndex = 0;
  lianXuFightBoss = -1;  // no series of fights against the map's boss
  Model().isFightingDuorenFuben = false;
  LeadBack(how);
}

// Opens the page from which the player started the fight. If there is a result, he reads it first.
void Adventure::LeadBack(FightEnd how) {
  if (how == FightEnd::Won || how == FightEnd::Lost)
    returnDelay = After(resultSeconds, {this, UIAction::Call});
  else
    UIAction::Call();
}

// Ends the current fight or series. After a rest, the party fights on its map again.
void Adventure::EndFight(FightEnd how) {
  ChongzhiMap(how);
  SetWaitNextCombat();
}

std::string Adventure::PointName() const {
  return combatpoint ? combatpoint->name : "";
}

std::string Adventure::OpponentName() const {
  return PlayerName(plan.opponent);
}

// Makes a new fight the party's plan. The caller then requests it from the server, or shows it.
void Adventure::Enter(FightPlan newFight) {
  returnDelay.Stop();  // doesn't open the page from which the last fight was started
  fubenIndex = 0;
  lianXuFightBoss = -1;  // no series of fights against the map's boss
  // Between two fights, the old plan is already for the next one. If that has the same type, it
  // must be the new fight, for example the next one in a tower.
  const bool isPlanned = stage != Stage::Fighting && newFight.manner == plan.manner;
  if (isPlanned) return EnterNext(std::move(newFight));
  // Otherwise the old plan is given up, and its callback is told so.
  const Callback<FightEnd> tellEndOfOldPlan = std::move(plan.onEnd);
  plan = Plan{std::move(newFight)};
  tellEndOfOldPlan(FightEnd::Left);
}

// Updates `plan` for the fight for which the party has waited, such as the next one of a series.
void Adventure::EnterNext(FightPlan newPlan) {
  // If the server has started this fight, only the old plan says how to request the next one.
  if (!newPlan.ask) newPlan.ask = std::move(plan.ask);
  FightPlan& fight = plan;  // without the fields of `plan` that are for the whole series
  fight = std::move(newPlan);
}

// Breaks off the old fight, forgets the page that was to open after it, and begins a new one.
void Adventure::Begin(FightPlan newPlan) {
  const bool breaksOffFight = stage != Stage::Searching;
  stopReplay();
  fightInfos.clear();
  rewardInfos.clear();
  paramRewards = {};
  UIAction::Forget();
  Enter(std::move(newPlan));
  TellBegin(breaksOffFight, plan.text, plan.title);
  RequestFight();
  changed.Fire();
}

void Adventure::ChangeSeries() {
  constexpr int seriesLength = 10;
  const bool begins = lianXuFightBoss < 0;
  lianXuFightBoss = begins ? seriesLength : -1;
  MessageManger::Show(begins ? "开始连续挑战，一共10次" : "结束连续挑战");
  changed.Fire();
}

void Adventure::ChangeWorld() {
  if (plan.manner != Normal) return;
  stopReplay();
  TellBegin(/*breaksOffFight=*/stage != Stage::Searching, "准备切换地图", {});
  SetLocalCombatPointData();
}

// Returns whether this fight can belong to a series, in which the next one begins by itself.
bool Adventure::IsSeries() const {
  switch (plan.manner) {
    case SelfBoss:
      return plan.isPersistent;  // set after a defeat if the party keeps attacking the boss
    case Challenge:
    case WuJinShiLian:
      return true;
    case TianjiZhizheng:
      // With this privilege, the party fights on until it is defeated.
      return Player().tiaozhanTequan != 0;
    default:
      return false;
  }
}

// The player wants to get away. The result of most fights is fixed before he sees them, so he can
// only skip the rest. On a far map, CombatPanel doesn't call this, but lets him leave the map.
void Adventure::Escape() {
  const MannerTexts* manner = TextsOf(plan.manner);
  if (stage == Stage::Searching)
    StopSearch();  // gives up the next fight before it begins
  else if (stage == Stage::Fighting && manner && manner->canOnlySkip)
    SkipToEnd();  // shows the result at once
  else
    Flee();  // gives up the fight, also while the party still waits for it, or for its reward
}

void Adventure::StopSearch() {
  Tell("寻怪中止，你逃跑了！");
  // For the server, this is a defeat. The dungeon then begins again at its first fight.
  if (fubenIndex > 0) ReportDefeat();
  EndFight(FightEnd::Left);
}

// Skips to the end of the fight. If it is one of a series, such as a tower, this ends the series.
void Adventure::SkipToEnd() {
  const bool leavesSeries = IsSeries();
  Tell("跳过战斗过程...");
  skipReplay();  // the result may end the series
  const bool wouldGoOn = IsSeries();
  if (leavesSeries && wouldGoOn) EndFight(isWon ? FightEnd::Won : FightEnd::Lost);
}

// Tells the server that the party has lost in its dungeon, if it is in one.
void Adventure::ReportDefeat() const {
  if (plan.manner == Fuben && plan.dungeon)
    Model()
        .CTosNewSingleInstanceReward(plan.dungeon->fubenid, /*combatpointnum=*/1,
                                     /*bSuccess=*/false)
        .InBackground();
}

// Breaks off the current fight. In a team's dungeon, the player leaves his team. Any other fight is
// lost.
void Adventure::Flee() {
  const bool isInTeamDungeon =
      plan.manner == Fuben && plan.dungeon && plan.dungeon->type == FubenData::OfTeam;
  if (isInTeamDungeon) {
    Tell("你离开了副本！");
    LeaveTeam();
  } else if (plan.manner != ChangeMap) {  // This is a way to another map, which can't be lost.
    // While the party waits for its reward, the server knows already whether it has won. A second
    // report could cost the player another attempt.
    const bool isReported = stage == Stage::Rewarding;
    const bool hasWon = isReported && isWon;
    if (!hasWon) Tell("挑战失败，你逃跑了！");
    if (!isReported) ReportDefeat();
  }
  stopReplay();
  if (IsAgainstUsualMonsters())
    SetWaitNextCombat();  // the party rests, and meets the next monsters of this map
  else
    EndFight(FightEnd::Left);  // the party returns to the usual monsters of its map
}

// Leaves the player's team in a dungeon, a team of his own server or of all servers (kuaFu).
void Adventure::LeaveTeam() {
  const bool isOfAllServers = Player().kuaFuTeamID > 0;
  const int id = isOfAllServers ? Player().kuaFuTeamID : Player().teamID;
  if (id > 0)
    Model().CTosMultipleInstanceTeamOp(id, plan.dungeon->fubenid, Player().actorID,
                                       GameServerMessage::VQTeamOpTYPE_LEAVE, /*rootName=*/"",
                                       /*psw=*/"", isOfAllServers, /*strParam=*/"", /*iParam=*/0,
                                       TeamFor::Dungeon);
}

// Breaks off the current fight. `showTips` is a line for the log that says why, or empty.
void Adventure::ZhongduanCombat(const std::string& showTips) {
  if (!showTips.empty()) Tell(showTips);
  stopReplay();
  EndFight(FightEnd::Left);
}

// Called when the player has left a map to which a transfer charm had taken him.
void Adventure::OnFarMapLeft() {
  if (plan.manner == ChuansongMap && Player().chuansongMapID < 1) ZhongduanCombat("你离开了地图！");
}

// The player has come to another map. The party now fights against the monsters there. But it first
// finishes a fight that doesn't depend on the map, for example in a dungeon.
void Adventure::OnMapChanged() {
  if (plan.manner != Normal && plan.manner != ChangeMap) return;
  // A change that he has asked for was planned like a fight. It has succeeded, so it is "won".
  if (plan.manner == ChangeMap) ChongzhiMap(FightEnd::Won);
  stopReplay();              // breaks off the fight on the old map
  SetFightCombatToServer();  // begins one on the new map
  changed.Fire();
  TellEnd();  // Whoever has asked for this map may now start another fight, so this comes last.
}

// While the party waits for a fight, a refused reward belongs to the previous one.
static bool IsAwaited(GameServerMessage::CmdCommonFightFailType refused, Adventure::Stage stage) {
  const bool isReward = refused == GameServerMessage::VQCommonFightFail_NormalMapReward ||
                        refused == GameServerMessage::VQCommonFightFail_ChuanSongMapReward;
  return stage == Adventure::Stage::Rewarding || (stage == Adventure::Stage::Asking && !isReward);
}

// The server has refused a fight or the reward for one: `refused` says which of them, and `code`
// why.
void Adventure::OnRefused(GameServerMessage::CmdCommonFightFailType refused, int code) {
  constexpr int enoughMonstersToday = 1528;  // the player gets no more rewards for them today
  const bool isLimitReached = code == enoughMonstersToday;
  if (isLimitReached) Tell(TextManager::SetRedColor("今日打怪数量上限，无法获得收益"));
  if (!IsAwaited(refused, stage)) return;  // this is about an earlier fight
  // The party goes on with fights that the client computes, though they bring no more rewards.
  if (isLimitReached && IsComputedByClient(plan.manner)) {
    UIAction::Call();            // as after any fight, opens the page where the player started it
    return SetWaitNextCombat();  // the party rests before its next fight
  }
  // In a contest, any refusal means that the player has no opponent, so that he wins.
  if (plan.manner == MenpaiDiweiPk) {
    CombatInfoTextShow::Add("战斗轮空，胜利。");
    MessageManger::Show("战斗轮空，直接获胜");
  }
  EndRefused();
}

// The server has refused a request, perhaps the one for this fight or its reward. If it was another
// one, the reply can still come, so the party waits two more seconds.
void Adventure::OnErrCode() {
  if (stage != Stage::Asking && stage != Stage::Rewarding) return;
  mayBeRefused = true;
  secondsLeft = std::min(secondsLeft, 2);
}

void Adventure::OnNoOpponent() {
  Tell("本场轮空，直接胜利！");
  EndFight(FightEnd::Won);
}

// Shows new fights from the server, and drops earlier ones that haven't been shown yet. `rewards`
// has one for each fight. `paramReward` is an extra one for all of them, shown after the last.
void Adventure::SetFightInfos(std::vector<TocFight> fights, std::vector<TocFightReward> rewards,
                              Maybe<TocFightReward> paramReward) {
  stopReplay();
  fightInfos.assign(std::make_move_iterator(fights.begin()), std::make_move_iterator(fights.end()));
  rewardInfos.assign(rewards.begin(), rewards.end());
  paramRewards = std::move(paramReward);
  SetFightCombatToServer();  // shows the first of them
}

// Returns the fights in a dungeon up to the first defeat.
static std::vector<Adventure::TocFight> FightsOf(const GameServerMessage::TocFightFuBen& run) {
  int count = static_cast<int>(run.indexs.size());
  if (run.failIndex != -1 && !run.indexs.empty()) count = run.failIndex - run.indexs[0] + 1;
  count = std::clamp(count, 0, static_cast<int>(run.fightInfos.size()));
  return {run.fightInfos.begin(), run.fightInfos.begin() + count};
}

void Adventure::SetTocFightFuben(const GameServerMessage::TocFightFuBen& reply) {
  if (reply.fubenType == GameServerMessage::VQINSTANCETYPE_SINGLE && !reply.indexs.empty())
    fubenIndex = reply.indexs[0];
  SetFightInfos(FightsOf(reply), reply.fightRewards, reply.paramRewards);
}

// The server sends the fights of a team in several parts. `indexs` has the numbers of the fights in
// this part, from 0. Only a fight against a team's boss has a single part.
static bool IsFirstPart(const GameServerMessage::TocFightFuBen& part, const TeamPlace& place) {
  const bool isAgainstBoss = place.dungeon && place.dungeon->IsTeamBoss();
  return isAgainstBoss || part.indexs.empty() || part.indexs[0] == 0;
}

// Begins a team's fights in a dungeon (fuben) for several players (duoren), or in a room of the
// ruins. The server sends them in several parts. If the team is there already, this adds the next
// part.
void Adventure::SetTocFightDuorenFuben(const GameServerMessage::TocFightDuoRenFuBen& reply) {
  if (!reply.fightInfo) return;
  const GameServerMessage::TocFightFuBen& part = *reply.fightInfo;
  const TeamPlace place = PlaceOf(reply);
  const bool isInside = plan.manner == place.manner && Model().isFightingDuorenFuben;
  if (isInside && !IsFirstPart(part, place)) return AddPart(part);
  // The party leaves its search for monsters, or another fight, and enters this place.
  const bool breaksOffFight = stage != Stage::Searching;
  Enter({.manner = place.manner, .dungeon = place.dungeon});
  Model().isFightingDuorenFuben = true;
  TellInterrupted(breaksOffFight, "准备进入副本 " + place.name);
  SetFightInfos(FightsOf(part), part.fightRewards, part.paramRewards);
}

void Adventure::AddPart(const GameServerMessage::TocFightFuBen& part) {
  for (auto& fight : FightsOf(part)) fightInfos.push_back(std::move(fight));
  rewardInfos.insert(rewardInfos.end(), part.fightRewards.begin(), part.fightRewards.end());
  paramRewards = part.paramRewards;
  if (stage == Stage::Asking) SetFightCombatToServer();
}

void Adventure::SetTocFightPosTiaozhan(const TocFight& tocfight) {
  TellInterrupted(/*breaksOffFight=*/stage != Stage::Searching);
  UIAction::Forget();
  Enter({.manner = MenpaiDiweiPk, .text = "准备争夺职位"});
  SetFightInfos({tocfight});
}

void Adventure::SetManner(CombatManner manner) {
  UIAction::Forget();
  Enter({.manner = manner});
}

void Adventure::SetTrial(Trial trial) {
  const bool hasNext = Player().wujinlianyufloors.contains(trial.kind);
  Enter({.manner = WuJinShiLian, .ask = hasNext ? AskNextTrial : std::function<void()>()});
  plan.trial = trial;
}

const Trial* Adventure::CurrentTrial() {
  return Manner() == WuJinShiLian ? &_instance->plan.trial : nullptr;
}
