#pragma once

#include <vector>

#include "core/Notifier.h"
#include "engine/Schedule.h"
#include "features/servant/servant.h"
#include "player/PlayerChange.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/Series.h"
#include "ui/SinglePanel.h"
#include "ui/unwatched.h"

struct LingPuData;

// A task of the servant, such as a boss. He repeats most tasks as often as the game allows.
struct LingPuFubenData {
  int type = 0;       // a ServantWork
  int startID = 0;    // the dungeon at its lowest difficulty, or the player whose boss it is
  int EndID = 0;      // the dungeon at the difficulty to sweep, the boss or the tower
  int fubenType = 0;  // a CmdInstanceType; only for dungeons
};

// A button or a switch on the servant's panel, for one type of work.
class LingPuClickItemUI final : public Component {
 public:
  void SetInfo(const LingPuData* row);

 private:
  Button btn{this, "btn", &LingPuClickItemUI::OnBtnClick, "", &LingPuClickItemUI::WhyNoWork};
  Image face{this, "btn"};           // the picture of the button
  Image switchFace{this, "switch"};  // the picture above the switch
  Toggle tog{this, "switch/board/tog", [this](bool isOn) { OnTogClick(isOn); }};

  std::string WhyNoWork() const;  // why this work can't be done now
  void OnBtnClick();
  void OnTogClick(bool isOn);

  const LingPuData* data = nullptr;
};

// The panel of the spirit servant (lingpu). It sends a request for each step of his work.
class LingPuPanel final : public SinglePanel<LingPuPanel, BaseUI>, public SpiritServant {
 public:
  using Tasks = std::vector<LingPuFubenData>;

  void Run(Tasks tasks);
  void ChallegeData(int tower) { Run({{.type = Towers, .startID = tower, .EndID = tower}}); }
  void RunListed(ServantWork kind);
  void Clear();
  static constexpr int noWork = -1;
  int Work() const { return _newType; }
  bool IsWorking() const { return _newType != noWork; }

  // Wait pauses the servant while LingPuInfoPanel reports his last task. Resume lets him go on.
  void Wait() { isReporting = true; }
  void Resume();

  bool TaskEquality(int type, int monsterID) const override {
    return type == _newType && monsterID == _newMonsterID;
  }
  bool YuanZhuList(const std::vector<std::string>& serchIds) override;
  void FindOneYewaiBossToAtk() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Home}); }
  void OnUpdateShow(Any param1, Args args) override;
  void OnHide(Any) override { Clear(); }
  void GoOn(float seconds = 0.5f);
  void Step();
  void OnAnswered(Series::End end);
  void Finish();
  void End(const std::string& toast);
  void DropTask();

  // These send the next request for a task. If there is none, they drop the task or end the work.
  void WorkOn(const LingPuFubenData& task);
  void SweepDungeon(const LingPuFubenData& task);
  void FightListedBoss(const LingPuFubenData& task);
  void QuickFight();
  void AtkBoss(const LingPuFubenData& task);
  void SaoDangChallengeData(int tower);
  std::optional<Request> AskForBosses() const;
  void Await(const Request& request) { pendingRequest.Await(request); }

  Button closeBtn{this, "closeBtn", &LingPuPanel::Panel::Hide};
  Rows<LingPuClickItemUI> clickItemUIs{this, "list", 3};
  Button setBtn{this, "setBtn", [] { MyLauncher::BaseCreatorShow("LingpuSetPanel"); }, "设置"};
  Series pendingRequest{this, &LingPuPanel::OnAnswered};

  Tasks LingPuIds;
  int _newType = noWork, _newMonsterID = -1;
  bool isReporting = false;
  Delay nextStep;
};

inline constexpr const char* noBosses = "暂无Boss可攻击";

bool HasRoomForSpoils(const char* consequence = "");  // the end of the toast about a full bag
std::string WhyNoQuickFight();
