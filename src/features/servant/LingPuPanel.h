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

// A task of the servant, which he repeats until it can't be done any more.
struct LingPuFubenData {
  int type = 0;       // ServantWork
  int startID = 0;    // a dungeon, or the player whose boss it is
  int EndID = 0;      // the dungeon's difficulty, the boss or the tower
  int fubenType = 0;  // the kind of dungeon, for the request
};

// A button of the servant's page; some are switches.
class LingPuClickItemUI final : public Component {
 public:
  void SetInfo(const LingPuData* row);

 private:
  Button btn{this, "btn", &LingPuClickItemUI::OnBtnClick, "", &LingPuClickItemUI::WhyNot};
  Toggle tog{this, "tog", [this](bool isOn) { OnTogClick(isOn); }};

  std::string WhyNot() const;  // why there is nothing to do for it now
  void OnBtnClick();
  void OnTogClick(bool isOn);

  const LingPuData* data = nullptr;
};

// The servant's page, which also runs his work. His tasks lie on a stack. Each step brings a report
// in another panel, and the end of that report begins the next step. A refused request ends the
// run.
class LingPuPanel final : public SinglePanel<LingPuPanel, BaseUI>, public SpiritServant {
 public:
  using Tasks = std::vector<LingPuFubenData>;

  // Begins a run. The last task is done first.
  void Run(Tasks tasks);
  void ChallegeData(int tower) { Run({{.type = Towers, .startID = tower, .EndID = tower}}); }
  // Begins a run against other players' bosses or those of the fields. The server has to list them
  // first.
  void RunListed(ServantWork kind);
  void Clear();
  int Work() const { return _newType; }

  // Called when a report begins, and when it has ended.
  void Wait() { isTelling = true; }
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

  // Returns the request for the last task on the stack. Nothing when that task is done or the run
  // has ended.
  std::optional<Request> Ask();
  std::optional<Request> SweepDungeon(const LingPuFubenData& task);
  std::optional<Request> AtkBoss(const LingPuFubenData& task);
  std::optional<Request> SaoDangChallengeData(int tower);
  std::optional<Request> AskForBosses() const;

  Button closeBtn{this, "closeBtn", &LingPuPanel::Panel::Hide};
  Rows<LingPuClickItemUI> clickItemUIs{this, "list", 3};
  Button setBtn{this, "setBtn", [] { MyLauncher::BaseCreatorShow("LingpuSetPanel"); }, "设置"};
  Series asking{this, &LingPuPanel::OnAnswered};

  Tasks LingPuIds;
  int _newType = -1, _newMonsterID = -1;
  bool isTelling = false;
  Delay next;
};

inline constexpr const char* noBosses = "暂无Boss可攻击";

// Whether the bags have room for what a run brings. If not, a note says which one is full.
bool HasRoomForSpoils(const char* more = "");

// Why the servant can't do a quick fight: the player has set how many he may do each day.
std::string WhyNoQuickFight();
