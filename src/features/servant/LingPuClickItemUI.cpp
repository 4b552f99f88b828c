// The buttons that give tasks to the player's spirit servant (lingpu).

#include "config/boss.h"
#include "config/home.h"
#include "config/menpai.h"
#include "features/benches/smelting.h"
#include "features/bosses/attack.h"
#include "features/dungeons/FloorChallenge.h"
#include "features/servant/LingPuPanel.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "rules/gate.h"
#include "rules/teamdungeons.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Tasks = LingPuPanel::Tasks;

constexpr int sectGround = 1003, jadeBed = 1007;  // rows of the table lingPuData

Shared<FubenListData> StateOf(int dungeon) {
  return Find(Player().fubenListData, dungeon);
}

bool MayEnter(const FubenData& dungeon) {
  return dungeon.IsForTeams() ||
         (dungeon.lv <= MainLevel() && dungeon.jingJieLv <= Player().jingjieLevel);
}

// Adds a dungeon to the servant's tasks, with the highest difficulty that the player has cleared.
// The servant only collects the rewards and doesn't fight.
void AddDungeon(Tasks& tasks, ServantWork work, CmdInstanceType type, int id) {
  constexpr int stepToHarder = 1000;  // the next difficulty of a dungeon has an id higher by this
  const auto state = StateOf(id);
  if (!state || state->times < 1) return;
  int hardest = 0;
  for (const int dungeon : {id, id + stepToHarder, id + 2 * stepToHarder}) {
    const auto known = StateOf(dungeon);
    if (known && known->passFlag && MayEnter(*known->fubendata)) hardest = dungeon;
  }
  if (hardest != 0)
    tasks.push_back({.type = work, .startID = id, .EndID = hardest, .fubenType = type});
}

Tasks OnFuBenAtkLoop(const std::vector<int32_t>& dungeons) {
  Tasks tasks;
  for (const int id : dungeons) AddDungeon(tasks, Dungeons, VQINSTANCETYPE_SINGLE, id);
  return tasks;
}

// Adds an open team dungeon to the servant's tasks, if it is cleared and has attempts left today.
void AddOpenDungeon(Tasks& tasks, int id) {
  const FubenData* dungeon = Tables().fubendata.Find(id);
  if (!dungeon) return;
  const int easiest = dungeon->commonID;   // the same dungeon at its lowest difficulty
  const auto attempts = StateOf(easiest);  // all difficulties share them
  if (!attempts || attempts->times < 1) return;
  // In the expedition (仙界远征), it is enough to have cleared the lowest difficulty.
  constexpr int expedition = 13013;
  const int mustBeCleared = easiest == expedition ? easiest : id;
  const auto state = StateOf(mustBeCleared);
  if (!state || !state->passFlag) return;
  tasks.push_back({.type = TeamDungeons,
                   .startID = mustBeCleared,  // any difficulty would do: they share the attempts
                   .EndID = id,               // the difficulty that he sweeps
                   .fubenType = VQINSTANCETYPE_MULTIPLE});
}

// Returns the team dungeons whose rewards the servant can collect without a fight.
Tasks OnDuoRenFuBen() {
  Tasks tasks;
  for (int id = firstTeamDungeon; id <= lastTeamDungeonKnownToClient; ++id)
    AddDungeon(tasks, TeamDungeons, VQINSTANCETYPE_MULTIPLE, id);
  for (const int id : Player().listActiveFuBenIDs) AddOpenDungeon(tasks, id);
  return tasks;
}

// Returns the player's own bosses that are alive and that he may fight, as tasks for his servant.
Tasks AtkBosses() {
  Tasks tasks;
  for (const auto [id, row] : Tables().bossData) {
    const bool mayFight = row->jingJieLv <= Player().jingjieLevel && row->lv <= MainLevel();
    const auto boss = Find(Player().bossItem, id);
    if (row->type == BossType::SelfBoss && mayFight && boss && boss->leftHp > 0)
      tasks.push_back({.type = OwnBosses, .startID = id, .EndID = id});
  }
  std::ranges::reverse(tasks);  // the servant begins with the last task: the table's first boss
  return tasks;
}

// Returns which dungeons the servant would sweep now, or which bosses he would fight. Other types
// of work have no such list.
Tasks TasksOf(const LingPuData& work) {
  if (work._type == Dungeons) return OnFuBenAtkLoop(work._params);
  if (work._type == TeamDungeons) return OnDuoRenFuBen();
  return work._type == OwnBosses ? AtkBosses() : Tasks();
}

const JindiData* GroundOfSect() {
  const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
  return sect ? Tables().jindiData.Find(sect->jindiId) : nullptr;
}

// Returns why the player can't sweep the tower in his sect's forbidden ground, or an empty text.
std::string WhyNoSweepOfGround() {
  const JindiData* ground = GroundOfSect();
  if (!ground) return "内门弟子以上职位方可进行扫荡！";
  const FloorChallenge tower(ground->challengeID);
  const std::string why = tower.WhyNoFight();
  return why.empty() ? tower.WhyNothingSwept() : why;
}

bool CanSweepGate() {
  const TianJiZhiZhengInfo& gate = *Player().tianJiZhiZhengInfo;
  return gate.index < gate.maxIndex && gate.index < gateFloors;
}

// Returns why the player can't sweep the gate, or an empty text. If no floor is left to sweep, he
// can still reset the gate, as long as he has resets left.
std::string WhyNoSweepOfGate() {
  const TianJiZhiZhengInfo& gate = *Player().tianJiZhiZhengInfo;
  if (gate.maxIndex < gateFloorsForSweep)
    return fmt::format("通关{}层以上方可扫荡", gateFloorsForSweep);
  if (CanSweepGate() || Player().tianjiChongzhiTimes > 0) return "";
  return gate.index >= gateFloors ? "已达到最高层，今天重置已完成" : "次数不够，无法重置！";
}

// Sweeps the gate, a tower whose floors the player has cleared before. If he has already got all
// their rewards, offers to start again from the first floor.
void SweepGate() {
  if (CanSweepGate()) {
    Model().CTosRewardTianJiZhiZheng(/*index=*/0).ShowMask();  // up to his best floor
    return;
  }
  SureDialoguePanel::Show(
      "重置天机", "确定重置当前的天机之争挑战状态吗？重置会消耗一次重置次数，重置后从第一层开始。",
      {&Model(), [] { Model().CTosResetTianJiZhiZheng().ShowMask(); }});
}

// Smelts the player's spare equipment, but no piece that is better than what he wears.
void SmeltAll() {
  std::vector<int64_t> pieces;
  for (const auto& [index, piece] : Player().inventoryItemlist)
    if (IsSpare(*piece) && !IsBetterThanWorn(*piece)) pieces.push_back(index);
  MyLauncher::BaseCreatorShow("LingPuInfoPanel", int(ServantReport::Smelting), pieces);
}

// Only two kinds of work are switched on or off: the jade bed and smelting.
ServantSetting SettingOfSwitch(const LingPuData& row) {
  return row._id == jadeBed ? ServantSetting::JadeBed : ServantSetting::Smelting;
}

}  // namespace

// Shows a type of work that the servant can do. Some types are only switched on or off.
void LingPuClickItemUI::SetInfo(const LingPuData* row) {
  data = row;
  const bool isSwitch = row->_type == Switches;
  btn.SetActive(!isSwitch);
  switchFace.SetActive(isSwitch);
  btn.SetText(row->_name);
  for (const Image& picture : {face, switchFace}) picture.SetPicture("roundel " + row->_name);
  tog.SetText(row->_name);
  tog.Set(isSwitch && SettingOf(SettingOfSwitch(*row)) == 1);
}

void LingPuClickItemUI::OnTogClick(bool isOn) {
  ChangeSetting(SettingOfSwitch(*data), isOn);
}

// Returns why the servant can't do this work now, or an empty text.
std::string LingPuClickItemUI::WhyNoWork() const {
  switch (data ? data->_type : 0) {
    case Dungeons:
    case TeamDungeons:
      return TasksOf(*data).empty() ? "暂无副本可扫荡" : "";
    case AtOnce:  // sweeps a tower: in the sect's forbidden ground, or the gate
      return data->_id == sectGround ? WhyNoSweepOfGround() : WhyNoSweepOfGate();
    case OwnBosses:
      return TasksOf(*data).empty() ? noBosses : "";
    case QuickFights:
      return WhyNoQuickFight();
    default:
      return "";
  }
}

// Starts this work, or opens the panel where the player chooses its details.
void LingPuClickItemUI::OnBtnClick() {
  ForgetInterruption();
  LingPuPanel& servant = LingPuPanel::Instance();
  switch (data->_type) {
    case Dungeons:
    case TeamDungeons:
      if (HasRoomForSpoils()) servant.Run(TasksOf(*data));
      return;
    case AtOnce:  // sweeps a tower: in the sect's forbidden ground, or the gate
      if (data->_id != sectGround) return SweepGate();
      if (HasRoomForSpoils()) FloorChallenge(GroundOfSect()->challengeID).Sweep();
      return;
    case BestGear:
      return MyLauncher::Show("YiJianHuanZhuangPanel");
    case OwnBosses:
      return servant.Run(TasksOf(*data));
    case HelpBosses:
    case FieldBosses:
      return servant.RunListed(static_cast<ServantWork>(data->_type));
    case Towers:
      return MyLauncher::BaseCreatorShow("LingPuAutoTiaoZHanPanel");
    case Shopping:
      return MyLauncher::BaseCreatorShow("LingPuShopPanel", data->_params);
    case QuickFights:
      return servant.Run({{.type = QuickFights}});
    case SmeltNow:
      return SmeltAll();
  }
}
