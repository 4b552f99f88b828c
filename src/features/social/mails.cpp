#include "config/NetManager.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/TextBlock.h"
#include "features/social/EmailPanel.h"
#include "features/social/social.h"
#include "player/records/MailData.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Always false for mails from the game server, because they disappear when they are claimed.
bool IsClaimed(const MailData& mail) {
  return mail.state > 1;
}

bool HasGift(const MailData& mail) {
  return !mail.itemInfos.empty() && mail.itemInfos[0].id > 0;
}

void Claim(const MailData& mail) {
  if (mail.isOfAccount) {
    WaitServerDataRet::Show();  // or a second tap would claim it twice
    return NetManager::_instance->PostMailReward(mail, /*isContinue=*/false);
  }
  Model().CTosMailOp(mail.index, VQMAILOPTYPE_REWARD, MailsOf::One);
}

// The text and the gift of a mail.
class MailInfoPanel final : public SinglePanel<MailInfoPanel> {
 public:
  using Panel::Show;
  void Show(const Shared<MailData>& mail) {
    data = mail;
    info.ScrollToTop();
    Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({SocialChange::Mails}); }
  void OnButton_rewardBtnClick();

  Label Text_titleName{this, "titleName"};
  Label Text_timeText{this, "timeText"};
  Group info{this, "info"};
  Label Text_descText{this, "info/descText"};
  Label Text_rewardText{this, "rewardText"};
  Label Text_lingquText{this, "lingquText"};
  Button Button_rewardBtn{this, "rewardBtn", &MailInfoPanel::OnButton_rewardBtnClick, "领取"};

  Shared<MailData> data;
};

// Shows a mail and the items that the player can claim from it.
void MailInfoPanel::UpdateShow() {
  if (!data) return;
  Text_titleName.SetText(data->title);
  Text_timeText.SetText(ToolManager::GetTimeCreateStr(data->createTime));
  Text_descText.SetText(data->content);
  Text_rewardText.SetText(HasGift(*data) ? ItemNames(data->itemInfos, Ink::Quality) : "无");
  // The player may have claimed this mail in the list. Then mailData no longer contains it.
  const bool isGone = !data->isOfAccount && !Player().mailData.contains(data->index);
  Text_lingquText.SetActive(isGone || IsClaimed(*data));
  Button_rewardBtn.SetActive(!isGone && !IsClaimed(*data));
  Button_rewardBtn.SetText(HasGift(*data) ? "领取" : "知道了");
}

void MailInfoPanel::OnButton_rewardBtnClick() {
  if (!data || Player().CheckKnapsackFull(data->inventoryIDs)) return;
  Hide();
  Claim(*data);
}

// Removes tags before it shortens the mail, because half a tag would be shown as text.
std::string Beginning(const std::string& mail) {
  constexpr int mostCharacters = 13;
  const std::string text = WithoutTags(mail), line = text.substr(0, text.find('\n'));
  int characters = 0;
  for (size_t at = 0; at < line.size(); ++at) {
    const bool beginsCharacter = (line[at] & 0xc0) != 0x80;  // in UTF-8
    if (beginsCharacter) ++characters;
    if (characters > mostCharacters) return line.substr(0, at) + "…";
  }
  return line;
}

}  // namespace

// In spite of its name, this shows a mail in the list, with the beginning of its text.
void EmailItemUI::SetSkillInfoShow(const Shared<MailData>& mail) {
  data = mail;
  title.SetText(mail->title);
  content.SetText(Beginning(mail->content));
  timeText.SetText(ToolManager::GetTimeCreateStr(mail->createTime));
  getBtn.SetText(IsClaimed(*mail) ? "已领取" : HasGift(*mail) ? "领取" : "知道了");
  getBtn.SetEnabled(!IsClaimed(*mail));
}

void EmailItemUI::OnGetBtnClick() {
  if (!Player().CheckKnapsackFull(data->inventoryIDs)) Claim(*data);
}

void EmailItemUI::OnInfoBtnClick() {
  MailInfoPanel::Instance().Show(data);
}

void EmailPanel::OnCreate() {
  UpdateOn({SocialChange::Mails});
  Notifier::Reg<std::vector<Shared<MailData>>>("mails", {this, &EmailPanel::ShowList});
  Notifier::Reg<int>("mail claimed", {this, &EmailPanel::OnClaimed});
}

void EmailPanel::Show() {
  SinglePanel::Show();
  if (NetManager::_instance) NetManager::_instance->PostMailGet(/*isContinue=*/false);
}

// Nothing calls this yet.
void EmailPanel::Show(bool isContinue) {
  SinglePanel::Show();
  if (isContinue) WaitServerDataRet::Show();
  NetManager::_instance->PostMailGet(isContinue);
}

// Lists the mails that the player hasn't claimed yet.
void EmailPanel::UpdateShow() {
  std::vector<Shared<MailData>> mails = ofAccount;
  for (const auto& [index, mail] : Player().mailData) mails.push_back(mail);
  std::erase_if(mails, [](const auto& mail) {
    // A mail of the game server can be marked as claimed before the reply that removes it.
    return mail->cmdState == VQMAILSTATETYPE_RECEIVED || IsClaimed(*mail);
  });
  std::ranges::stable_sort(mails,
                           [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  rows.Fill(mails, &EmailItemUI::SetSkillInfoShow);
  noEmailTipsText.SetActive(mails.empty());
  timesGetBtn.SetReady(!mails.empty());
  emailNumText.SetText("邮件数量：{}", mails.size());
}

void EmailPanel::ShowList(std::vector<Shared<MailData>> mails) {
  ofAccount = std::move(mails);
  UpdateShow();
}

// Stops offering a claimed mail at once, because the next list may take a while.
void EmailPanel::OnClaimed(int index) {
  for (const auto& mail : ofAccount)
    if (mail->index == index) mail->state = 2;
  Notifier::Notify(SocialChange::Mails);
}

void EmailPanel::OntimesGetBtnClick() {
  for (const auto& mail : ofAccount)
    if (!IsClaimed(*mail)) Claim(*mail);
  if (!Player().mailData.empty())
    Model().CTosMailOp(0, VQMAILOPTYPE_REWARD, MailsOf::All).ShowMask();
}

namespace GameServerMessage {

void LogicModel::STocActorMailData(const TocActorMailData& reply) {
  PlayerInfoForSocket::_instance->UpdateMailData(reply);
  Notifier::Notify(SocialChange::Mails);
}

// The player has claimed one mail, or all of them if `param` isn't 0. Shows what he got.
void LogicModel::STocMailOp(const TocMailOp& reply) {
  // If the server refuses, another message says why. The player needn't wait any longer.
  if (!reply.issuccess) return WaitServerDataRet::ForceHide();
  auto& mails = PlayerInfoForSocket::_instance->mailData;
  std::vector<ItemInfo> items;
  for (const int index : reply.param != 0 ? reply.indexes : std::vector{reply.mailIndex}) {
    const auto mail = mails.find(index);
    if (mail == mails.end()) continue;
    std::ranges::copy(mail->second->itemInfos, std::back_inserter(items));
    // The server may not have marked the mail as received yet. When it does, the page hides it.
    if (mail->second->cmdState == VQMAILSTATETYPE_RECEIVED) mails.erase(mail);
  }
  MessageManger::ShowInventory(items);
  Notifier::Notify(SocialChange::Mails);
  MessageManger::Show("邮件领取完毕");
}

}  // namespace GameServerMessage

void RegisterMails() {
  MyLauncher::Add<EmailPanel>("EmailPanel", "邮件");
  MyLauncher::Add<MailInfoPanel>("MailInfoPanel", "邮件");
}
