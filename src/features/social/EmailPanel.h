#pragma once

#include "engine/Shared.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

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

// The mails that wait for the player: the game server's and the account's own.
class EmailPanel final : public OlderPanel<EmailPanel> {
 public:
  void Show() override;
  // Asks the account service for those that it has. It shows them in ShowList.
  void Show(bool isContinue);
  void ShowList(std::vector<Shared<MailData>> mails);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnSecond() override { UpdateShow(); }  // they grow old
  void OntimesGetBtnClick();

  Label emailNumText{this, "emailNumText"};
  Rows<EmailItemUI> rows{this, "list"};
  Label noEmailTipsText{this, "noEmailTipsText"};
  Button timesGetBtn{this, "timesGetBtn", &EmailPanel::OntimesGetBtnClick, "一键领取"};

  std::vector<Shared<MailData>> ofAccount;
};
