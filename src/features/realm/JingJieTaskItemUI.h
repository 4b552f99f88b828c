#pragma once

#include "config/taskrows.h"
#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

std::vector<Shared<TaskItem>> OwnTasks(const std::vector<int32_t>& ids);

// A row for a task that the player must complete before his next realm or a rebirth.
class JingJieTaskItemUI final : public Component {
 public:
  void SetInfo(const Shared<TaskItem>& task);

 private:
  std::string WhyNotDoable() const;
  void OnGoBtnClick();
  void OnTiaoZhanBtnClick();
  void OnTaskBtnClick();

  Shared<TaskItem> taskItem;

  OwnLook look{this, "RealmTask"};
  Label taskDesc{this, "RealmTask/Text"};
  Button goBtn{this, "RealmTask/Button", &JingJieTaskItemUI::OnGoBtnClick, "",
               &JingJieTaskItemUI::WhyNotDoable};
  Button taskBtn{this, "RealmTask", &JingJieTaskItemUI::OnTaskBtnClick};
};
