// The map of an expedition through a ruin, and the panel for each place on it.

#include "config/boss.h"
#include "config/guide.h"
#include "config/item.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/skill.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/scenes.h"
#include "features/combat/Fights.h"
#include "features/social/DragChatBtn.h"
#include "features/social/chats.h"
#include "features/teams/expedition.h"
#include "features/teams/teams.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/expeditions.h"
#include "ui/HelpPanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const YiJiTeamData* Team() {
  const auto& team = Player().multipleInstanceTeamData;
  return team && team->TanXianData ? team.get() : nullptr;
}

std::string NameOfAbility(int id) {
  const Ability* ability = Tables().abilityData.Find(id);
  return ability ? ability->name : "";
}

// Returns which of three pictures shows how difficult a place is.
int GradeOf(int stars) {
  return stars <= 6 ? 1 : stars <= 12 ? 2 : 3;
}

}  // namespace

// Returns a place in a ruin, counted from 0. A team that has passed all places is at the last one.
const YiJiPointData* PointOf(int ruin, int index) {
  const YiJiTanXianData* row = Tables().yiJiTanXianDatas.Find(ruin);
  if (!row || row->pointIDs.size() < 2) return nullptr;
  const int last = std::max(row->Tail() - 1, 0);
  return Tables().yiJiPointDatas.Find(row->GetNewPointID(std::clamp(index, 0, last)));
}

// Returns what the player has reached and claimed in a ruin, or nullptr if that isn't known.
CastleYiJiInfo* ProgressIn(int ruin) {
  const YiJiTanXianData* row = Tables().yiJiTanXianDatas.Find(ruin);
  const auto castle = row ? Player().GetCastleInfo(row->castleID) : nullptr;
  return castle && castle->info && castle->info->yiJiInfo ? &*castle->info->yiJiInfo : nullptr;
}

// Returns how many rewards the player has claimed today at a place of a ruin.
static int ClaimsAt(int ruin, int index) {
  const CastleYiJiInfo* progress = ProgressIn(ruin);
  const size_t place = size_t(std::max(index, 0));
  if (!progress || place >= progress->pointTotalRewardTimes.size()) return 0;
  return progress->pointTotalRewardTimes[place];
}

// Shows a place on the map: an eye (阵眼) or a boss. `ahead` is negative if the team has passed it.
void YiJiPointItemUI::SetInfo(const YiJiPointData& point, int ahead) {
  Object().SetPosition({point.localPostion.x, point.localPostion.y});
  pointName.SetText(point.name);
  sign.SetText(point.type == PointKind::Eye ? "阵" : "战");
  // A flag marks the place where the team is now. It shows the boss there, or else the player.
  qizhi.SetActive(ahead == 0);
  const BossData* boss = Tables().bossData.Find(point.bossID);
  touxiang.SetPicture(boss ? "boss " + boss->name : "head " + Player().GetPlayerIconName());
  // In spite of its name, this is a picture that marks the places behind the team.
  dealBtn.SetActive(ahead < 0);
}

// The frame of the map would cut through places at its edge, so they fade there.
void YiJiPointItemUI::OnFrame(float) {
  if (const MapView* view = Object().GetAbove<MapView>())
    Object().SetAlpha(view->OpacityAtEdge(Object()));
}

// The map usually opens as soon as it is created. If it is still closed in the next frame,
// LeadBackToTeam shows a floating button that opens it.
void YiJiTanXianPanel::OnCreate() {
  scroll->leastZoom = 1;  // a smaller map wouldn't fill its frame
  ShowTalk();
  UpdateOn({PlayerChange::Ruins});
  Notifier::Reg("all anew", {this, &YiJiTanXianPanel::OnReconnect});  // sent after a reconnect
  NextFrame({this, &YiJiTanXianPanel::LeadBackToTeam});
}

// Requests the team's state, because the team may no longer exist.
void YiJiTanXianPanel::OnReconnect() {
  bForceShowYiJiBoss = false;  // the reply that should open a place's panel is lost
  if (Player().YiJiKuaFuTanXianTeamID != 0)
    Model().CTosSelfMultipleInstanceTeamInfo(/*bKuaFu=*/true, TeamFor::Ruins);
}

// A player who logs in may still have a team. Then a floating button leads to it.
void YiJiTanXianPanel::LeadBackToTeam() {
  if (!Team() || IsShown()) return;
  hasOpened = Team()->startTime > 0;  // so that the map doesn't open by itself again
  ShowWayBack(YiJiDragBtn::Instance());
}

// Returns the indices of the places that the map shows. Secret places (those with a `rate`) appear
// only when the team has passed them.
static std::vector<int> PlacesOnMap(const YiJiTeamData& team) {
  std::vector<int> indices;
  const int placeCount = team.TanXianData->Tail();
  for (int index = 0; index < placeCount; ++index) {
    const YiJiPointData* place = PointOf(team.fubenID, index);
    const bool isPassed = index < team.curPoint;
    if (place && (place->rate < 1 || isPassed)) indices.push_back(index);
  }
  return indices;
}

// Draws the map of the ruin that the player's team explores. Without a team, it has no places.
void YiJiTanXianPanel::UpdateShow() {
  // These buttons lead back to this panel, so nobody needs them while it is open.
  for (const char* wayBack : {"YiJiDragBtn", "TeamGragBtn"}) MyUiManger::CloseBtnClick(wayBack);
  const YiJiTeamData* team = Team();
  leardRewardBtn.SetActive(team && team->leaderKey == Player().actorKey());
  title.SetText(team ? team->TanXianData->name : "遗迹");
  shown = team ? PlacesOnMap(*team) : std::vector<int>();
  if (team) ShowLand(*team);
  ShowRoute();
  points.Fill(shown, [team](YiJiPointItemUI& row, int index) {
    row.SetInfo(*PointOf(team->fubenID, index), /*ahead=*/index - team->curPoint);
  });
  ShowTimeLeft();
}

// Draws the land of the ruin. When the team has reached another place, scrolls there.
void YiJiTanXianPanel::ShowLand(const YiJiTeamData& team) {
  constexpr Vec2 sizeIfScrolling{900, 800};  // room for the places of every ruin
  const YiJiTanXianData& ruin = *team.TanXianData;
  const bool scrollsSideways = ruin.horHuadongFlag, scrollsUp = ruin.vecHuadongFlag;
  const Vec2 frame = scroll.Object().Size();
  map.SetPicture("painted-land " + ruin.spriteName);
  map.SetSize({scrollsSideways ? std::max(sizeIfScrolling.x, frame.x) : frame.x,
               scrollsUp ? std::max(sizeIfScrolling.y, frame.y) : frame.y});
  const YiJiPointData* present = PointOf(team.fubenID, team.curPoint);
  if (!present || inView == team.curPoint) return;
  inView = team.curPoint;
  scroll->ShowPoint({present->localPostion.x, present->localPostion.y});
}

// Draws a line from each place on the map to the next one. Without a team, there are no places.
void YiJiTanXianPanel::ShowRoute() {
  std::vector<std::pair<Vec2, Vec2>> ways;
  for (size_t i = 1; i < shown.size(); ++i) {
    const MapPoint from = PointOf(Team()->fubenID, shown[i - 1])->localPostion;
    const MapPoint to = PointOf(Team()->fubenID, shown[i])->localPostion;
    ways.push_back({{from.x, from.y}, {to.x, to.y}});
  }
  route.Fill(ways, [](MapLineItemUI& line, const auto& way) { line.Lay(way.first, way.second); });
}

void YiJiTanXianPanel::Hide() {
  const YiJiTeamData* team = IsShown() ? Team() : nullptr;
  Panel::Hide();
  if (team && team->startTime > 0) ShowWayBack(YiJiDragBtn::Instance());
}

void YiJiTanXianPanel::Open() {
  hasOpened = true;
  for (const char* page : {"MyDuiWuInfoPanel", "WorldTeamPanel"}) MyLauncher::HideUi(page);
  // If the player has gone to another page, only shows the floating button that opens the map.
  if (Model().HasPlayerLeft()) return ShowWayBack(YiJiDragBtn::Instance());
  Show();
}

// Closes the map of an expedition that the player has left, and forgets its chat.
void YiJiTanXianPanel::Forget() {
  baotuFight = hasOpened = false;
  inView = -1;
  strList.clear();
  ShowTalk();
  Panel::Hide();
}

void YiJiTanXianPanel::ShowTimeLeft() {
  const YiJiTeamData* team = Team();
  const int end = team ? team->startTime + team->TanXianData->limitTime : 0;
  const int left = team ? end - Main::_instance->GetCurrentTime() : 0;
  timeText.SetText("副本结束时间：" + ToolManager::GetCommonTimeStateStr(left));
}

// Counts down the team's time. During automatic fights, also takes the next step when it is due.
void YiJiTanXianPanel::OnSecond() {
  ShowTimeLeft();
  if (!Team() || !baotuFight || !YiJiBossPanel::_instance) return;
  ++auTotime;
  YiJiBossPanel::_instance->SetDaoJiShiFight(auTotime);
  if (auTotime < stepSeconds) return;
  auTotime = 0;
  YiJiBossPanel::_instance->GoOn();
}

// Automatic fights take a step every few seconds. Call this for each message about a place. If that
// is the reply to the last step, the next one follows at once, unless the player must rest first.
void YiJiTanXianPanel::HurryAutomaticFights(bool mustRest) {
  constexpr int secondsForReply = 2;
  const bool isReply = auTotime <= secondsForReply;  // auTotime counts the seconds since the step
  if (isReply && !mustRest) auTotime = stepSeconds;
}

void YiJiTanXianPanel::OnPointClick(int index) {
  const YiJiTeamData* team = Team();
  if (!team) return;
  if (shown.at(size_t(index)) > team->curPoint) return MessageManger::Show("前置怪物，尚未击败");
  OpenPoint(shown[size_t(index)]);
}

// Requests the state of a place. The reply opens its panel, even during automatic fights.
void YiJiTanXianPanel::OpenPoint(int index) {
  if (!Team()) return;
  bForceShowYiJiBoss = true;
  Model().CTosActorMultipleInstanceYiJiPointInfo(Team()->fubenID, index).ShowWait();
}

void YiJiTanXianPanel::OnYijianrewardBtnClick() {
  if (Team())
    Model()
        .CTosMultipleInstanceYiJiPointReward(Team()->fubenID, 0, ExpeditionReward::OfAll)
        .ShowMask();
}

void YiJiTanXianPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Show("遗迹玩法", "roomyiji", HelpTextLoadType::HelpTextPath);
}

// Adds a message to the team's chat, with its sender's server, sect and name: s1. [散修]云舟：好
void YiJiTanXianPanel::SetListText(const TocTextInfos& line) {
  const int server = ToolManager::GetServerID(line.sendActorKey);
  const MenpaiData* sect = Tables().menpaiData.Find(line.menpaiID);
  strList.push_back(fmt::format("{} [{}]{}：{}", server ? fmt::format("s{}.", server) : "",
                                sect ? sect->name : "散修", PlayerName(line.sendActorName),
                                PlainText(TrimmedText(line))));
  if (strList.size() > mostLines) strList.erase(strList.begin());
  ShowTalk();
}

void YiJiTanXianPanel::ShowTalk() {
  for (int i = 0; i < mostLines; ++i)
    list_Text[mostLines - 1 - i].SetText(i < std::ssize(strList) ? strList[size_t(i)] : "");
  if (strList.empty()) list_Text[mostLines - 1].SetText("队中还没有人说话");
}

void YiJiBossPanel::Show(const MultipleInstanceYiJiPointInfo& info) {
  Follow(info);
  Panel::Show();
}

// Takes over the state of a place that the server has sent, without opening the panel. During
// automatic fights, this is the reply to their last step, so the next one needn't wait.
void YiJiBossPanel::Follow(const MultipleInstanceYiJiPointInfo& info) {
  _info = info;
  const bool mustRest = IsBossAlive() && SecondsToRest() > 0;  // before he attacks again
  YiJiTanXianPanel::Instance().HurryAutomaticFights(mustRest);
  if (IsShown()) UpdateShow();
}

// Shows a place of the ruin, its boss and its rewards.
void YiJiBossPanel::UpdateShow() {
  static const YiJiPointData unknown{};  // shown without a team; its texts are empty
  const YiJiTeamData* team = Team();
  const YiJiPointData* found = team ? PointOf(team->fubenID, _info.index) : nullptr;
  const YiJiPointData& place = found ? *found : unknown;
  std::string title;  // says what awaits the team: the abilities of the boss, and then his place
  if (_info.bossInfo)
    for (const int ability : _info.bossInfo->abilityIDs) title += NameOfAbility(ability);
  tileText.SetText(title + place.name);
  desc.SetText(place.desc);
  stars.SetText(TextManager::Stars(place.starNum));
  for (int grade = 1; grade <= 3; ++grade)
    grades[grade].SetActive(found && grade == GradeOf(place.starNum));
  ShowBoss(place);
  reward01.SetText("固定奖励：\n" + place.rewardStr01);
  reward02.SetText("随机奖励：\n" + RandomReward());
  ShowClaim();
  // This button attacks the boss. During automatic fights, its text counts down to the next attack.
  fightBtn.SetActive(IsBossAlive());
  autoFight.SetActive(IsBossAlive());
  autoFight.Set(YiJiTanXianPanel::Instance().baotuFight);
  SetDaoJiShiFight(YiJiTanXianPanel::Instance().auTotime);  // writes this text
  OnSecond();  // says now, and not only in a second, how long the player must rest
}

// Shows the boss of this place. In the table, a desc02 of "0" means that he has no description.
void YiJiBossPanel::ShowBoss(const YiJiPointData& place) {
  const BossData* boss = _info.bossInfo ? Tables().bossData.Find(_info.bossInfo->fubenID) : nullptr;
  paihangBtn.SetActive(boss);
  const Monster* monster = boss ? MonsterOf(*boss) : nullptr;
  // Some bosses also have immortal essence (xianyuan), and a second bar (xp) for it.
  const int64_t fullEssence = monster ? monster->xianyuan : 0;
  xp.SetActive(fullEssence > 0);
  if (fullEssence > 0) {
    const int64_t leftEssence = std::max<int64_t>(_info.bossInfo->leftXP, 0);
    xpSlider.Set(static_cast<double>(leftEssence), static_cast<double>(fullEssence));
    xpText.SetText(leftEssence > 0 ? std::to_string(leftEssence) : "");
  }
  if (!boss) return card->Clear("此处无人把守", "无人把守");
  const std::string ability = NameOfAbility(_info.abilityID);  // which this place gives its boss
  card->Show(*boss, {.hp = _info.bossInfo->leftHP,
                     .name = ability.empty() ? boss->name : ability + "·" + boss->name,
                     .desc = place.desc02 != "0" ? place.desc02 : ""});
}

// Returns the random reward, or "unknown" (未知): the player learns it when he claims it.
std::string YiJiBossPanel::RandomReward() const {
  const bool isKnown = _info.rewardFlag != 0 && _info.item;
  const Inventory* item = isKnown ? Tables().inventory.Find(_info.item->id) : nullptr;
  if (!item) return "未知";
  return TextManager::SetQualityColor(fmt::format("{}x{}", item->name, _info.item->count),
                                      item->quality);
}

// Shows whether the player can claim the rewards of this place, and how often he has done so today.
void YiJiBossPanel::ShowClaim() {
  const bool isClaimed = _info.rewardFlag != 0;
  const YiJiTeamData* team = Team();
  const int claims = team ? ClaimsAt(team->fubenID, _info.index) : 0;
  const int limit = team ? team->TanXianData->maxTimes : 0;  // for each day, or 0
  rewardTimes.SetText(limit > 0 ? fmt::format("领奖次数:{}/{}", claims, limit) : "");
  const bool isUsedUp = limit > 0 && claims >= limit;
  rewardBtn.SetActive(_info.bossInfo && !IsBossAlive() && !isClaimed && !isUsedUp);
  yilingjiang.SetActive(!IsBossAlive() && (isClaimed || isUsedUp));
  yilingjiang.SetText(isClaimed ? "已领奖" : "今日已领满");
}

// Returns for how many seconds the player can't attack the boss again.
int YiJiBossPanel::SecondsToRest() const {
  if (!_info.bossInfo || _info.bossInfo->lastChallengeTime < 1) return 0;
  return std::max(
      0, _info.bossInfo->lastChallengeTime + restInRuins - Main::_instance->GetCurrentTime());
}

// Says how long the player must wait to attack again, unless others have killed the boss.
void YiJiBossPanel::OnSecond() {
  // If the team has passed this place by now, its other members have killed the boss.
  if (const YiJiTeamData* team = Team(); IsBossAlive() && team && team->curPoint > _info.index) {
    _info.bossInfo->leftHP = 0;
    return UpdateShow();
  }
  const int left = IsBossAlive() ? SecondsToRest() : 0;  // a dead boss can't be attacked again
  timeTips.SetText(left > 0 ? fmt::format("{}秒后可挑战", left) : "");
}

// Requests the boss's state again after a reconnect. Waits for a second, because the client must
// first learn whether the player's team still exists.
void YiJiBossPanel::CatchUp() {
  After(1, {this, [this] {
              if (const YiJiTeamData* team = Team(); team && IsShown())
                Model().CTosActorMultipleInstanceYiJiPointInfo(team->fubenID, _info.index);
            }});
}

void YiJiBossPanel::Hide() {
  if (YiJiTanXianPanel::_instance) YiJiTanXianPanel::_instance->bForceShowYiJiBoss = false;
  Panel::Hide();
}

void YiJiBossPanel::SetDaoJiShiFight(int seconds) {
  constexpr int size = 16;
  if (!YiJiTanXianPanel::Instance().baotuFight) return fightBtn.SetText("挑战");
  const int left = std::max(YiJiTanXianPanel::stepSeconds - seconds, 0);
  const std::string time = TextManager::SetColor(fmt::format("{}s后", left), ColorMySelf::Red);
  fightBtn.SetText(TextManager::SetSize(time + "\n自动挑战", size));
}

// Switches the automatic fights on or off.
void YiJiBossPanel::OnToggle(bool isOn) {
  YiJiTanXianPanel& map = YiJiTanXianPanel::Instance();
  map.baotuFight = isOn;
  SetDaoJiShiFight(map.auTotime);
}

// Returns why the player can't attack the boss himself now, or an empty text.
std::string YiJiBossPanel::WhyNoFight() const {
  const YiJiTanXianPanel* map = YiJiTanXianPanel::_instance.Get();
  if (map && map->baotuFight) return "取消自动战斗方可进行战斗";
  return SecondsToRest() > 0 ? "冷却中，无法使用" : "";
}

// Takes the next step of the automatic fights: attacks the boss, or goes on if he is dead.
void YiJiBossPanel::GoOn() {
  const YiJiTeamData* team = Team();
  const bool isPassed = team && team->curPoint > _info.index;
  if (IsBossAlive() && !isPassed) return CheckFight();
  CheckZiDongFight();
}

// Attacks the boss of this place, or says why the player can't.
void YiJiBossPanel::CheckFight() {
  const YiJiTeamData* team = Team();
  const YiJiPointData* point = team ? PointOf(team->fubenID, _info.index) : nullptr;
  if (!point || !IsBossAlive()) return;
  if (SecondsToRest() > 0) return MessageManger::Show("冷却中，无法使用");
  const bool allowsAutomaticFights = point->guajiFlag != 0;
  if (!allowsAutomaticFights && YiJiTanXianPanel::Instance().baotuFight)
    return MessageManger::Show("当前点位，无法挂机战斗，请切换手动");
  if (!Fights::CheckCurrentFight(CombatManner::RoomYiJiFuben)) return;
  Model().CTosFightDuoRenFuBen(team->teamID, _info.index, /*bKuafu=*/true, team->fubenID,
                               TeamFor::Ruins);
}

// Requests the next place's state for the automatic fights. When the map's timer calls GoOn again,
// that attacks the boss there. The player must attack the boss of the last place himself.
void YiJiBossPanel::CheckZiDongFight() {
  const YiJiTeamData* team = Team();
  if (!team) return;
  const int placeCount = team->TanXianData->Tail();
  const int next = _info.index + 1, last = placeCount - 1;  // the first place has the index 0
  if (next >= last) {
    YiJiTanXianPanel::Instance().baotuFight = false;
    if (IsShown()) UpdateShow();
    return MessageManger::Show("遗迹挂机完成");
  }
  Model().CTosActorMultipleInstanceYiJiPointInfo(team->fubenID, next).ShowWait();
}

void YiJiBossPanel::OnRewardBtnClick() {
  if (const YiJiTeamData* team = Team(); team && !IsBossAlive() && _info.rewardFlag == 0)
    Model()
        .CTosMultipleInstanceYiJiPointReward(team->fubenID, _info.index, ExpeditionReward::OfPoint)
        .ShowMask();
}

void YiJiBossPanel::OnPaihangBtnClick() {
  const BossData* boss = _info.bossInfo ? Tables().bossData.Find(_info.bossInfo->fubenID) : nullptr;
  if (boss) ShowDamageRanking(*_info.bossInfo, boss->name + "-伤害排行");
}

void RegisterExpeditionMap() {
  MyLauncher::Add<YiJiTanXianPanel>("YiJiTanXianPanel", "遗迹").MadeWith(gameScene);
  MyLauncher::Add<YiJiBossPanel>("YiJiBossPanel", "遗迹首领");
}
