#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/Widgets.h"

// A task in a list: what to do, how far it is, and the button that claims it or leads there.
class TaskItemUI final : public Component {
 public:
  // The kind of list decides what the button of a task under way does; that of daily tasks leads
  // there.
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
