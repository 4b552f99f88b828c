#pragma once

#include <map>
#include <optional>

#include "engine/Component.h"

class TipsYinDaoPanel;
struct YinDaoData;

// One running guide.
struct YinDaoDramaManager {
  const YinDaoData* data = nullptr;
  int newID = 0;   // the step that the player sees
  int nextID = 0;  // the one that follows; the same at the guide's end
  Ref<TipsYinDaoPanel> tip;
  int report = 0;  // the guide that was reported as done; 0 before
};

// Runs the guides, each step by step: a figure speaks to the player, then a pointer stands beside
// the button that he should tap. The guides end with the game scene.
class YinDaoDramaManagers final : public Component {
 public:
  static inline Ref<YinDaoDramaManagers> _instance;

  // Call it when the notice board is closed for the first time. It opens what the player has
  // reached, and starts the guides that are due.
  void EnterYinDao();
  void RegisterDramaManager(int id);  // starts it, unless it is running
  // The server has confirmed that this guide is done, so the next one begins.
  void InitYinDaoClick(int id);
  // The player has tapped a guided button.
  void OnButtonClick(int button, int clickType);

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnSecond() override;

 private:
  void Report(int id, int doneGuide);
  void ReportAgain();
  void SetWorldCloose(int id);  // the guide's next step
  void OnLineRead(int id);
  void FollowGrowth();

  std::map<int, YinDaoDramaManager> m_Manager;  // by guide
  // How far the player had come a second ago, for each kind of condition; nothing before he has
  // closed the notice board.
  std::optional<std::map<int, int>> reached;
};
