#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// Returns the player's records of these tasks. Tasks that he doesn't have are left out.
std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids);

// A row for a task that a breakthrough or a rebirth requires. A list of them needs only one line:
//
//   Rows<JingJieTaskItemUI> tasks{this, "ListBg/tasks"};
class JingJieTaskItemUI final : public Component {
 public:
  // `character` is the hero who will be reborn, or nullptr for the task of a breakthrough.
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
