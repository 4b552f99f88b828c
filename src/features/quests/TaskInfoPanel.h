/*
 * Keeps one chosen task and shows it in labels. Show stores the task before it opens the page,
 * because UpdateShow hides a page without one.
 */
#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/SinglePanel.h"

// The details window of a task, where the player can claim its reward.
class TaskInfoPanel final : public SinglePanel<TaskInfoPanel> {
 public:
  using SinglePanel::Show;
  void Show(const Shared<TaskItem>& taskItem);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  // An empty text means that the reward button has something to do.
  std::string WhyNoReward() const;
  void OnButton_GoToBtnClick();
  void OnButton_rewardBtnClick();

  // UpdateShow replaces this with the newer record of the same task.
  Shared<TaskItem> item;

  Label Text_titleName{this, "infoGo/#titleName"};
  Label Text_nameText{this, "infoGo/#nameText"};
  Label Text_descText{this, "infoGo/#descText"};
  Label Text_desc02Text{this, "infoGo/#desc02Text"};
  Label Text_rewardText{this, "infoGo/#rewardText"};
  Button Button_rewardBtn{this, "#rewardBtn", &TaskInfoPanel::OnButton_rewardBtnClick, "",
                          &TaskInfoPanel::WhyNoReward};
  Button Button_closeBtn{this, "#closeBtn", [this] { Hide(); }};
};
