#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// Returns the player's progress in each of these tasks. Tasks that he hasn't got are left out.
std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids);

// A row for a task that the player must complete before his next realm or a rebirth.
class JingJieTaskItemUI final : public Component {
 public:
  // If the task belongs to a rebirth, `character` is the hero who will be reborn. If the task
  // belongs to the player's next realm, `character` is nullptr.
  void SetInfo(const Shared<TaskItem>& task, const Shared<CharacterData>& character = nullptr);

 private:
  std::string WhyNotDoable() const;
  void OnGoBtnClick();
  void OnTiaoZhanBtnClick();
  void OnTaskBtnClick();

  Shared<TaskItem> taskItem;
  Shared<CharacterData> chracter;

  OwnLook look{this, "RealmTask"};
  Label taskDesc{this, "RealmTask/Text"};
  Button goBtn{this, "RealmTask/Button", &JingJieTaskItemUI::OnGoBtnClick, "",
               &JingJieTaskItemUI::WhyNotDoable};
  Button taskBtn{this, "RealmTask", &JingJieTaskItemUI::OnTaskBtnClick};
};
