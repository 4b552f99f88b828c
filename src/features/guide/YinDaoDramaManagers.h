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
  int report = 0;  // the guide that the server was told is done; 0 before
};

// The guides that run. Each goes step by step: somebody has a word for the player, then a pointer
// waits beside the button that was meant. They end with the game scene.
class YinDaoDramaManagers final : public Component {
 public:
  static inline Ref<YinDaoDramaManagers> _instance;

  // After the first closing of the notice board: opens what the player has reached, and starts the
  // guides that are due.
  void EnterYinDao();
  void RegisterDramaManager(int id);  // nothing when it runs already
  // The server says that this guide is done: its follower begins.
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
  // How far the player had come when this was last looked at, by the kind of condition; nothing
  // before he has closed the notice board.
  std::optional<std::map<int, int>> reached;
};
