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
#include "features/combat/Fights.h"
#include "features/social/DragChatBtn.h"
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

constexpr int stepSeconds = 8;  // seconds between the steps of an automatic fight

const YiJiTeamData* Team() {
  const auto& team = Player().multipleInstanceTeamData;
  return team && team->TanXianData ? team.get() : nullptr;
}

bool IsEye(const YiJiPointData& point) {
  return point.type == PointKind::Eye;
}

std::string NameOfAbility(int id) {
  const Ability* ability = Tables().abilityData.Find(id);
  return ability ? ability->name : "";
}

}  // namespace

const YiJiPointData* PointOf(int ruin, int index) {
  const YiJiTanXianData* row = Tables().yiJiTanXianDatas.Find(ruin);
  if (!row || row->pointIDs.size() < 2) return nullptr;
  return Tables().yiJiPointDatas.Find(
      row->GetNewPointID(std::clamp(index, 0, std::max(row->Tail() - 1, 0))));
}

const CastleYiJiInfo* ProgressIn(int ruin) {
  const YiJiTanXianData* row = Tables().yiJiTanXianDatas.Find(ruin);
  const auto castle = row ? Player().GetCastleInfo(row->castleID) : nullptr;
  return castle && castle->info && castle->info->yiJiInfo ? &*castle->info->yiJiInfo : nullptr;
}

// --- The map ---

void YiJiPointItemUI::SetInfo(const YiJiPointData& point, int step) {
  Object().SetPosition({point.localPostion.x, point.localPostion.y});
  pointName.SetText(point.name);
  sign.SetText(IsEye(point) ? "阵" : "战");
  const BossData* boss = Tables().bossData.Find(point.bossID);
  qizhi.SetActive(step == 0);
  touxiang.SetPicture(boss ? "foe " + boss->name : "head " + Player().GetPlayerIconName());
  dealBtn.SetActive(step < 0);
}

void YiJiTanXianPanel::OnCreate() {
  scroll->leastZoom = 1;
  ShowTalk();
  UpdateOn({PlayerChange::Ruins});
  // Requests the team's state after a reconnect, because the team may no longer exist.
  Notifier::Reg("all anew", {this, [this] {
                               bForceShowYiJiBoss = false;  // its request is lost
                               if (Player().YiJiKuaFuTanXianTeamID != 0)
                                 Model().CTosSelfMultipleInstanceTeamInfo(true, TeamFor::Ruins);
                             }});
  // A player who logs in may still have a team. Then a floating button leads to it.
  NextFrame({this, [this] {
               if (!Team() || IsShown()) return;
               hasOpened = Team()->startTime > 0;
               LeaveWayBack(YiJiDragBtn::Instance());
             }});
}

void YiJiTanXianPanel::UpdateShow() {
  const YiJiTeamData* team = Team();
  for (const char* wayBack : {"YiJiDragBtn", "TeamGragBtn"}) MyUiManger::CloseBtnClick(wayBack);
  leardRewardBtn.SetActive(team && team->leaderKey == Player().actorKey());
  title.SetText(team ? team->TanXianData->name : "遗迹");
  std::vector<const YiJiPointData*> rows;
  std::vector<std::pair<const YiJiPointData*, int>> steps;
  shown.clear();
  for (int index = 0; team && index < team->TanXianData->Tail(); ++index) {
    const YiJiPointData* point = PointOf(team->fubenID, index);
    const bool isHidden = point && point->rate > 0 && index >= team->curPoint;
    if (!point || isHidden) continue;
    rows.push_back(point);
    steps.emplace_back(point, index - team->curPoint);
    shown.push_back(index);
  }
  if (team) {
    // TanXianData says whether the player can scroll the map sideways (horHuadongFlag) and up and
    // down (vecHuadongFlag).
    constexpr Vec2 whole{900, 800};
    const Vec2 frame = scroll.Object().Size();
    map.SetPicture("land " + team->TanXianData->spriteName);
    map.SetSize({team->TanXianData->horHuadongFlag ? std::max(whole.x, frame.x) : frame.x,
                 team->TanXianData->vecHuadongFlag ? std::max(whole.y, frame.y) : frame.y});
    const YiJiPointData* now = PointOf(team->fubenID, team->curPoint);
    if (now && std::exchange(inView, team->curPoint) != team->curPoint)
      scroll->ShowPoint({now->localPostion.x, now->localPostion.y});
  }
  ShowRoute(rows);
  points.Fill(
      steps, [](YiJiPointItemUI& row, const auto& step) { row.SetInfo(*step.first, step.second); });
  OnSecond();
}

void YiJiTanXianPanel::ShowRoute(const std::vector<const YiJiPointData*>& rows) {
  std::vector<std::pair<Vec2, Vec2>> ways;
  for (size_t i = 1; i < rows.size(); ++i) {
    const auto &from = rows[i - 1]->localPostion, &to = rows[i]->localPostion;
    ways.push_back({{from.x, from.y}, {to.x, to.y}});
  }
  route.Fill(ways, [](MapLineItemUI& line, const auto& way) { line.Lay(way.first, way.second); });
}

void YiJiTanXianPanel::Hide() {
  const YiJiTeamData* team = IsShown() ? Team() : nullptr;
  Panel::Hide();
  if (team && team->startTime > 0) LeaveWayBack(YiJiDragBtn::Instance());
}

void YiJiTanXianPanel::Open() {
  hasOpened = true;
  for (const char* page : {"MyDuiWuInfoPanel", "WorldTeamPanel"}) MyLauncher::HideUi(page);
  // If the player has gone to another page, only shows the floating button that opens the map.
  Model().HasPlayerLeft() ? LeaveWayBack(YiJiDragBtn::Instance()) : Show();
}

void YiJiTanXianPanel::Forget() {
  baotuFight = hasOpened = false;
  inView = -1;
  strList.clear();
  ShowTalk();
  Panel::Hide();
}

void YiJiTanXianPanel::OnSecond() {
  const YiJiTeamData* team = Team();
  const int left =
      team ? team->startTime + team->TanXianData->limitTime - Main::_instance->GetCurrentTime() : 0;
  timeText.SetText("副本结束时间：" + ToolManager::GetCommonTimeStateStr(left));
  if (!team || !baotuFight || !YiJiBossPanel::_instance) return;
  YiJiBossPanel::_instance->SetDaoJiShiFight(++auTotime);
  if (auTotime < stepSeconds) return;
  auTotime = 0;
  YiJiBossPanel::_instance->GoOn();
}

void YiJiTanXianPanel::OnPointClick(int index) {
  const YiJiTeamData* team = Team();
  if (!team) return;
  if (shown.at(size_t(index)) > team->curPoint) return MessageManger::Show("前置怪物，尚未击败");
  OpenPoint(shown[size_t(index)]);
}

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

// Adds a message to the team's chat, which shows the latest three.
void YiJiTanXianPanel::SetListText(const TocTextInfos& line) {
  const int server = ToolManager::GetServerID(line.sendActorKey);
  const MenpaiData* sect = Tables().menpaiData.Find(line.menpaiID);
  std::string said = ToolManager::GetUTF8Str(line.content);
  constexpr const char* blanks = " \t\r\n";
  said.erase(0, std::min(said.find_first_not_of(blanks), said.size()));
  said.erase(said.find_last_not_of(blanks) + 1);
  strList.push_back(fmt::format("{} [{}]{}：{}", server ? fmt::format("s{}.", server) : "",
                                sect ? sect->name : "散修", PlayerName(line.sendActorName),
                                PlainText(said)));
  if (strList.size() > lines) strList.erase(strList.begin());
  ShowTalk();
}

void YiJiTanXianPanel::ShowTalk() {
  for (int i = 0; i < lines; ++i)
    list_Text[lines - 1 - i].SetText(i < std::ssize(strList) ? strList[size_t(i)] : "");
  if (strList.empty()) list_Text[lines - 1].SetText("队中还没有人说话");
}

// --- The panel of a point ---

void YiJiBossPanel::Show(const MultipleInstanceYiJiPointInfo& info) {
  Follow(info);
  Panel::Show();
}

void YiJiBossPanel::Follow(const MultipleInstanceYiJiPointInfo& info) {
  constexpr int justBegun = 2;
  _info = info;
  YiJiTanXianPanel& map = YiJiTanXianPanel::Instance();
  // Automatic fights take one step every few seconds (stepSeconds). If `info` arrives shortly after
  // a step, this step has only requested it from the server. Then the next step follows at once, so
  // that the player needn't wait again.
  if (map.auTotime <= justBegun && (!IsAlive() || SecondsToRest() < 1)) map.auTotime = stepSeconds;
  if (IsShown()) UpdateShow();
}

void YiJiBossPanel::UpdateShow() {
  const YiJiTeamData* team = Team();
  const YiJiPointData* point = team ? PointOf(team->fubenID, _info.index) : nullptr;
  std::string marks;
  for (const int ability : _info.bossInfo ? _info.bossInfo->abilityIDs : std::vector<int32_t>{})
    marks += NameOfAbility(ability);
  tileText.SetText(marks + (point ? point->name : ""));
  desc.SetText(point ? point->desc : "");
  const int starNum = point ? point->starNum : 0;
  stars.SetText(TextManager::Stars(starNum));
  for (int grade = 1; grade <= 3; ++grade)
    grades[grade].SetActive(point && grade == (starNum <= 6 ? 1 : starNum <= 12 ? 2 : 3));
  ShowBoss(point);
  ShowRewards(point);
  const bool isAlive = IsAlive();
  fightBtn.SetActive(isAlive);
  autoFight.SetActive(isAlive);
  autoFight.Set(YiJiTanXianPanel::Instance().baotuFight);
  SetDaoJiShiFight(YiJiTanXianPanel::Instance().auTotime);
  OnSecond();
}

void YiJiBossPanel::ShowBoss(const YiJiPointData* point) {
  const BossData* boss = _info.bossInfo ? Tables().bossData.Find(_info.bossInfo->fubenID) : nullptr;
  const Monster* monster = boss ? MonsterOf(*boss) : nullptr;
  paihangBtn.SetActive(boss);
  xp.SetActive(monster && monster->xianyuan > 0);
  if (!boss) return card->Clear("此处无人把守");
  const std::string mark = NameOfAbility(_info.abilityID);
  card->Show(*boss, {.hp = _info.bossInfo->leftHP,
                     .name = mark.empty() ? boss->name : mark + "·" + boss->name,
                     .desc = point && point->desc02 != "0" ? point->desc02 : ""});
  if (!xp.IsActive()) return;
  const int64_t left = std::max<int64_t>(_info.bossInfo->leftXP, 0);
  xpSlider.Set(static_cast<double>(left), monster->xianyuan);
  xpText.SetText(left > 0 ? std::to_string(left) : "");
}

void YiJiBossPanel::ShowRewards(const YiJiPointData* point) {
  const bool isClaimed = _info.rewardFlag != 0;
  reward01.SetText("固定奖励：\n" + (point ? point->rewardStr01 : ""));
  std::string chance = "未知";
  const Inventory* item =
      isClaimed && _info.item ? Tables().inventory.Find(_info.item->id) : nullptr;
  if (item)
    chance = TextManager::SetQualityColor(fmt::format("{}x{}", item->name, _info.item->count),
                                          item->quality);
  reward02.SetText("随机奖励：\n" + chance);
  const YiJiTeamData* team = Team();
  const CastleYiJiInfo* progress = team ? ProgressIn(team->fubenID) : nullptr;
  const size_t index = size_t(std::max(_info.index, 0));
  const int claims = progress && index < progress->pointTotalRewardTimes.size()
                         ? progress->pointTotalRewardTimes[index]
                         : 0;
  const int most = team ? team->TanXianData->maxTimes : 0;
  rewardTimes.SetText(most > 0 ? fmt::format("领奖次数:{}/{}", claims, most) : "");
  const bool isUsedUp = most > 0 && claims >= most;
  rewardBtn.SetActive(_info.bossInfo && !IsAlive() && !isClaimed && !isUsedUp);
  yilingjiang.SetActive(!IsAlive() && (isClaimed || isUsedUp));
  yilingjiang.SetText(isClaimed ? "已领奖" : "今日已领满");
}

int YiJiBossPanel::SecondsToRest() const {
  if (!_info.bossInfo || _info.bossInfo->lastChallengeTime < 1) return 0;
  return std::max(
      0, _info.bossInfo->lastChallengeTime + restInRuins - Main::_instance->GetCurrentTime());
}

void YiJiBossPanel::OnSecond() {
  // If the team has already passed this place, other members have killed the boss while the panel
  // was open.
  if (const YiJiTeamData* team = Team(); IsAlive() && team && team->curPoint > _info.index) {
    _info.bossInfo->leftHP = 0;
    return UpdateShow();
  }
  const int left = IsAlive() ? SecondsToRest() : 0;  // a dead boss can't be attacked again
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
  const std::string left = TextManager::SetColor(
      fmt::format("{}s后", std::max(stepSeconds - seconds, 0)), ColorMySelf::Red);
  fightBtn.SetText(TextManager::SetSize(left + "\n自动挑战", size));
}

void YiJiBossPanel::OnToggle(bool isOn) {
  YiJiTanXianPanel& map = YiJiTanXianPanel::Instance();
  map.baotuFight = isOn;
  SetDaoJiShiFight(map.auTotime);
}

std::string YiJiBossPanel::WhyNoFight() const {
  const YiJiTanXianPanel* map = YiJiTanXianPanel::_instance.Get();
  if (map && map->baotuFight) return "取消自动战斗方可进行战斗";
  return SecondsToRest() > 0 ? "冷却中，无法使用" : "";
}

void YiJiBossPanel::GoOn() {
  const YiJiTeamData* team = Team();
  const bool isPassed = team && team->curPoint > _info.index;
  IsAlive() && !isPassed ? CheckFight() : CheckZiDongFight();
}

void YiJiBossPanel::CheckFight() {
  const YiJiTeamData* team = Team();
  const YiJiPointData* point = team ? PointOf(team->fubenID, _info.index) : nullptr;
  if (!point || !IsAlive()) return;
  if (SecondsToRest() > 0) return MessageManger::Show("冷却中，无法使用");
  if (point->guajiFlag == 0 && YiJiTanXianPanel::Instance().baotuFight)
    return MessageManger::Show("当前点位，无法挂机战斗，请切换手动");
  if (!Fights::CheckCurrentFight(CombatManner::RoomYiJiFuben)) return;
  Model().CTosFightDuoRenFuBen(team->teamID, _info.index, true, team->fubenID, TeamFor::Ruins);
}

// Continues the automatic fights at the next place. They end before the final boss, whom the player
// must attack himself.
void YiJiBossPanel::CheckZiDongFight() {
  const YiJiTeamData* team = Team();
  if (!team) return;
  YiJiTanXianPanel& map = YiJiTanXianPanel::Instance();
  if (_info.index + 2 >= team->TanXianData->Tail()) {
    map.baotuFight = false;
    if (IsShown()) UpdateShow();
    return MessageManger::Show("遗迹挂机完成");
  }
  Model().CTosActorMultipleInstanceYiJiPointInfo(team->fubenID, _info.index + 1).ShowWait();
}

void YiJiBossPanel::OnRewardBtnClick() {
  if (const YiJiTeamData* team = Team(); team && !IsAlive() && _info.rewardFlag == 0)
    Model()
        .CTosMultipleInstanceYiJiPointReward(team->fubenID, _info.index, ExpeditionReward::OfPoint)
        .ShowMask();
}

void YiJiBossPanel::OnPaihangBtnClick() {
  const BossData* boss = _info.bossInfo ? Tables().bossData.Find(_info.bossInfo->fubenID) : nullptr;
  if (boss) ShowDamageRanking(*_info.bossInfo, boss->name + "-伤害排行");
}

void RegisterExpeditionMap() {
  MyLauncher::Add<YiJiTanXianPanel>("YiJiTanXianPanel", "遗迹").MadeWith("003");
  MyLauncher::Add<YiJiBossPanel>("YiJiBossPanel", "遗迹首领");
}
