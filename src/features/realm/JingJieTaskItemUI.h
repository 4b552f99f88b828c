#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// The tasks of these that the player has been given.
std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids);

// A task before a breakthrough or a rebirth. Its key pays what the task asks for, or leads to the
// fight. In a list it looks the same everywhere:
//
//   Rows<JingJieTaskItemUI> tasks{this, "ListBg/tasks"};
class JingJieTaskItemUI final : public Component {
 public:
  // The character is the partner that is to be reborn; nothing else has one.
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
