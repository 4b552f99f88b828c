#pragma once

#include <map>
#include <optional>

#include "engine/Component.h"

class TipsYinDaoPanel;
struct DialogData;
struct YinDaoData;

// The progress of a tutorial that is running. Several can run at the same time.
struct YinDaoDramaManager {
  const YinDaoData* data = nullptr;
  int newID = 0;   // the step that the player sees
  int nextID = 0;  // the following step, or newID if there is none
  bool IsAtLastStep() const { return nextID == newID; }
  Ref<TipsYinDaoPanel> tip;
  int report = 0;  // the tutorial that was reported to the server as done, or 0
};

// Runs the tutorials, where characters speak and hints point at buttons.
class YinDaoDramaManagers final : public Component {
 public:
  static inline Ref<YinDaoDramaManagers> _instance;

  void EnterYinDao();
  void RegisterDramaManager(int id);  // Starts a tutorial if it is due and not yet running.
  void InitYinDaoClick(int id);       // Ends a tutorial if it is running.
  // Tells the tutorials about a tap. Both numbers come from the button's YinDaoBtnConfigData.
  void OnButtonClick(int button, int clickType);

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnSecond() override;

 private:
  void FollowTap(int id, int button, int clickType);
  bool GoToStep(int id, int step);
  void Report(int id, int doneGuide);
  void ReportAgain();
  void SetWorldCloose(int id);  // Shows the tutorial's next step.
  void Say(int id, const DialogData* line);
  void TryAgainSoon(int id);
  void OnLineRead(int id);
  void FollowGrowth();
  void UnlockReached();

  std::map<int, YinDaoDramaManager> m_Manager;  // by the id of the tutorial
  // What FollowGrowth has handled already, such as the player's level. Set when he enters the game.
  std::optional<std::map<int, int>> handledGrowth;
};
