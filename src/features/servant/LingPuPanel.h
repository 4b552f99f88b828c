#pragma once

#include <vector>

#include "core/Notifier.h"
#include "engine/Schedule.h"
#include "features/servant/servant.h"
#include "player/PlayerChange.h"
#include "ui/BaseUI.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"
#include "ui/Series.h"
#include "ui/unwatched.h"

struct LingPuData;

// One thing that he has to do until it can't be done any more.
struct LingPuFubenData {
  int type = 0;       // ServantWork
  int startID = 0;    // a dungeon, or the player who owns the boss
  int EndID = 0;      // how hard the dungeon, which boss, which tower
  int fubenType = 0;  // of a dungeon, for the server
};

// A key of the servant's page; some are switches.
class LingPuClickItemUI final : public Component {
 public:
  void SetInfo(const LingPuData* row);

 private:
  Button btn{this, "btn", &LingPuClickItemUI::OnBtnClick, "", &LingPuClickItemUI::WhyNot};
  Toggle tog{this, "tog", [this](bool isOn) { OnTogClick(isOn); }};

  std::string WhyNot() const;  // nothing is left of that work for today
  void OnBtnClick();
  void OnTogClick(bool isOn);

  const LingPuData* data = nullptr;
};

// The servant's page. What he has to do lies on a stack; after each step his report is read, and
// its end wakes him for the next one. Whatever refuses a step ends the run.
class LingPuPanel final : public OlderPanel<LingPuPanel, BaseUI>, public SpiritServant {
 public:
  using Tasks = std::vector<LingPuFubenData>;

  // The last one is done first.
  void Run(Tasks tasks);
  void ChallegeData(int tower) { Run({{.type = Towers, .startID = tower, .EndID = tower}}); }
  // Bosses of others and of the fields are asked for first.
  void RunListed(ServantWork kind);
  void Clear();
  int Work() const { return _newType; }

  // His report has begun, or has been read.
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

  // What the uppermost task asks of the server; nothing when it is done or the run has ended.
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

// Whether the bags can take what a run brings; says which one can't.
bool HasRoomForSpoils(const char* more = "");

// He fights at once only as often a day as he is told.
std::string WhyNoQuickFight();
