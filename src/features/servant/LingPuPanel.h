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
  Toggle tog{this, "tog", [this](bool isOn) { OnTogClick(isOn); }};

  std::string WhyNoWork() const;  // why this work can't be done now
  void OnBtnClick();
  void OnTogClick(bool isOn);

  const LingPuData* data = nullptr;
};

// The panel of the spirit servant (lingpu). It sends a request for each step of his work.
class LingPuPanel final : public SinglePanel<LingPuPanel, BaseUI>, public SpiritServant {
 public:
  using Tasks = std::vector<LingPuFubenData>;

  // Gives the player's servant new tasks in place of the old ones. He begins with the last of them.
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
  // Ends the work with a toast. Functions that return the next request can return the result.
  std::nullopt_t End(const std::string& toast);
  std::nullopt_t DropTask();

  // These send the next request for a task, or return nothing if there was nothing to send.
  std::optional<Request> RequestStep();
  std::optional<Request> SweepDungeon(const LingPuFubenData& task);
  std::optional<Request> FightListedBoss(const LingPuFubenData& task);
  std::optional<Request> QuickFight();
  std::optional<Request> AtkBoss(const LingPuFubenData& task);
  std::optional<Request> SaoDangChallengeData(int tower);
  std::optional<Request> AskForBosses() const;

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

// If the player's bags are too full, returns false after a toast that ends with `consequence`.
bool HasRoomForSpoils(const char* consequence = "");

std::string WhyNoQuickFight();
