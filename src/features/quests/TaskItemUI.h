#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/ItemIcon.h"

// A row for a task. Its button claims the reward, or leads to where the player does the task.
class TaskItemUI final : public Component {
 public:
  void SetItemData(const Shared<TaskItem>& taskItem, TaskType sourceType);

 private:
  bool IsClaimable() const;
  void ShowReward() const;
  std::string Caption() const;  // of the button
  std::string WhyNothing() const;
  void OnGetBtnClick();
  void OnUnFinishedClick();
  void OnInfoBtnClick();

  Shared<TaskItem> item;
  TaskType source{};

  Image card{this, ""};
  Image qualityIcon{this, "IconBg/qualityIcon"};
  Image tipsBg{this, "IconBg/tipsBg"};
  Label tipsText{this, "IconBg/tipsBg/Text"};
  Bar progress{this, "IconBg/progress"};
  Label nameText{this, "nameBg/Text"};
  Label conditionText{this, "conditionText"};
  Label descText{this, "descText"};
  ItemIcon reward{this, "reward"};
  Label hadGetText{this, "hadGetText"};
  Button getBtn{this, "GetBtn", &TaskItemUI::OnGetBtnClick, "", &TaskItemUI::WhyNothing};
  Image getBtnPaper{this, "GetBtn"};
  Button infoBtn{this, "nameBg/Text/infoBtn", &TaskItemUI::OnInfoBtnClick, "详"};
};
