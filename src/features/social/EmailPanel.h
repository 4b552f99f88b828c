#pragma once

#include "engine/Shared.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct MailData;

// A row with a mail, and a button that claims its gift or deletes it.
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

// The list of the player's mails from the game server and from the account service.
class EmailPanel final : public SinglePanel<EmailPanel> {
 public:
  void Show() override;
  // Shows the mails. If isContinue is true, an overlay covers the screen until they arrive.
  void Show(bool isContinue);
  void ShowList(std::vector<Shared<MailData>> mails);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnSecond() override { UpdateShow(); }  // updates the age of the mails
  void OnClaimed(int index);                  // a mail of the account service
  void OntimesGetBtnClick();

  Label emailNumText{this, "emailNumText"};
  Rows<EmailItemUI> rows{this, "list"};
  Label noEmailTipsText{this, "noEmailTipsText"};
  Button timesGetBtn{this, "timesGetBtn", &EmailPanel::OntimesGetBtnClick, "一键领取"};

  std::vector<Shared<MailData>> ofAccount;
};
