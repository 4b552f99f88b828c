#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/Widgets.h"

// A row for a task, with its progress. The button claims the reward, or takes the player to where
// he can do the task.
class TaskItemUI final : public Component {
 public:
  // sourceType is the type of the list. In the list of daily tasks, the button of an unfinished
  // task takes the player to where he can do it. In other lists it takes him to the person to whom
  // he hands it in.
  void SetItemData(const Shared<TaskItem>& taskItem, TaskType sourceType);

 private:
  void ShowKey();
  std::string WhyNothing() const;
  void OnGetBtnClick();
  void OnUnFinishedClick();
  void OnInfoBtnClick();

  Shared<TaskItem> item;
  TaskType source{};

  Image qualityIcon{this, "IconBg/qualityIcon"};
  Image tipsBg{this, "IconBg/tipsBg"};
  Label tipsText{this, "IconBg/tipsBg/Text"};
  Label nameText{this, "nameBg/Text"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  Label hadGetText{this, "hadGetText"};
  Button getBtn{this, "GetBtn", &TaskItemUI::OnGetBtnClick, "", &TaskItemUI::WhyNothing};
  Button infoBtn{this, "infoBtn", &TaskItemUI::OnInfoBtnClick, "详"};
};
