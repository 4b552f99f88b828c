#pragma once

#include "engine/Shared.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct MailData;

// A mail in the list.
class EmailItemUI final : public Component {
 public:
  void SetSkillInfoShow(const Shared<MailData>& mail);

 private:
  void OnGetBtnClick();
  void OnInfoBtnClick();

  Label title{this, "title"};
  Label content{this, "content"};
  Label timeText{this, "timeText"};
  Button getBtn{this, "getBtn", &EmailItemUI::OnGetBtnClick, "领取"};
  Button infoBtn{this, "infoBtn", &EmailItemUI::OnInfoBtnClick, "查看"};

  Shared<MailData> data;
};

// The player's mails: those from the game server and those of his account.
class EmailPanel final : public SinglePanel<EmailPanel> {
 public:
  void Show() override;
  // Requests the mails of the account. The answer calls ShowList.
  void Show(bool isContinue);
  void ShowList(std::vector<Shared<MailData>> mails);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnSecond() override { UpdateShow(); }  // their age is shown
  void OntimesGetBtnClick();

  Label emailNumText{this, "emailNumText"};
  Rows<EmailItemUI> rows{this, "list"};
  Label noEmailTipsText{this, "noEmailTipsText"};
  Button timesGetBtn{this, "timesGetBtn", &EmailPanel::OntimesGetBtnClick, "一键领取"};

  std::vector<Shared<MailData>> ofAccount;
};
