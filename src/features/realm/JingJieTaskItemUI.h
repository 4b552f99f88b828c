#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// Returns the player's records of these tasks, without those that he hasn't been given.
std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids);

// A task before a breakthrough or a rebirth. Its button pays what the task asks for, or leads to
// the fight. Lists of them need only one line:
//
//   Rows<JingJieTaskItemUI> tasks{this, "ListBg/tasks"};
class JingJieTaskItemUI final : public Component {
 public:
  // The character is the partner for whose rebirth the task is done, or nullptr for other tasks.
  void SetInfo(const Shared<TaskItem>& task, const Shared<CharacterData>& character = nullptr);

 private:
  std::string WhyNot() const;
  void OnGoBtnClick();
  void OnTiaoZhanBtnClick();
  void OnTaskBtnClick();

  Shared<TaskItem> taskItem;
  Shared<CharacterData> chracter;

  OwnLook look{this, "RealmTask"};
  Label taskDesc{this, "RealmTask/Text"};
  Button goBtn{this, "RealmTask/Button", &JingJieTaskItemUI::OnGoBtnClick, "",
               &JingJieTaskItemUI::WhyNot};
  Button taskBtn{this, "RealmTask", &JingJieTaskItemUI::OnTaskBtnClick};
};
