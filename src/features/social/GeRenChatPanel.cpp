#include "config/calendar.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "engine/Schedule.h"
#include "engine/ScrollView.h"
#include "features/bonds/couple.h"
#include "features/social/ChatBox.h"
#include "features/social/chats.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "model/checkedrequests.h"
#include "net/IfDone.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/OfRole.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "rules/greetings.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The players to whom this player has sent new year's wishes today.
OfRole<std::set<int>> greeted;

// If the message is a new year's wish, asks for the reward. Only a few wishes a day bring one.
void GreetForNewYear(int partner, const std::string& text) {
  constexpr int newYear = 113;                      // the id of the days on which wishes count
  const int greetingsLeft = Player().BaiNianTimeS;  // today
  // If none of today's greetings is used, those in `greeted` are from an earlier day.
  if (greetingsLeft == greetingsOfNewYear) greeted->clear();
  if (text != "新年快乐" || !Period(newYear).IsOpen()) return;
  const bool mayGreet = greetingsLeft > 0 && greeted->size() < greetingsOfNewYear;
  if (!mayGreet || greeted->contains(partner)) return;
  const auto remember = [partner] { greeted->insert(partner); };
  Model()
      .CTosChunJieHuoDongReward(NewYearOp::Greet, /*param=*/0)
      .Then({&Model(), IfDone(remember)});
}

// Returns a time such as 2023/11/15 06:13:20, in the time zone of the device.
std::string TimeText(int stamp) {
  std::string text = ToolManager::ConvertIntDateTime(stamp).Text();
  std::ranges::replace(text, '-', '/');
  return text;
}

// Returns a message of a private chat with its sender and time, each in its own colour.
std::string InColours(const PrivateTalk& line) {
  const bool isOwn = line.sendActorID == Player().actorID;
  constexpr int small = 16;
  const char* gap = isOwn ? "   " : "    ";  // the difference is only a matter of looks
  const std::string time = fmt::format("{}[{}]", gap, TimeText(line.sendTime));
  return TextManager::SetColor(PlainText(line.sendActorName),
                               isOwn ? ColorMySelf::Green : ColorMySelf::Orange) +
         ":" + PlainText(line.content) +
         TextManager::SetColor(TextManager::SetSize(time, small), ColorMySelf::Dark);
}

// A long chat drops its oldest lines at the top, and all others move up. Scrolls `list` as far, so
// that a player who is reading old messages goes on seeing the same ones.
void KeepPlace(const SceneObject& list, const std::vector<PrivateTalk>& shown,
               const std::vector<PrivateTalk>& lines) {
  if (lines.empty()) return;
  const PrivateTalk& oldest = lines[0];
  const auto stillThere = std::ranges::find_if(shown, [&](const PrivateTalk& line) {
    return line.sendTime == oldest.sendTime && line.content == oldest.content;
  });
  ScrollView::ForgetFirst(list, /*rows=*/size_t(stillThere - shown.begin()));
}

// The portrait of a private chat's partner. A tap shows the messages.
class SiLiaoPhotoItemUI final : public Component {
 public:
  // Shows a player with whom this player chats. A red dot marks unread messages.
  void SetInfo(const Talks::Partner& partner) {
    info = partner;
    icon.SetPicture("head " +
                    PlayerInfoForSocket::GetSexIndexIconName(partner->shizhuangID, partner->sexID));
    playername.SetText(PlainText(partner->sendActorName));
    tips.SetActive(!partner->bRead);
    chosen.SetActive(partner->bChosen);
  }

 private:
  Button btn{this, "", [this] { Talks::Open(*info); }};
  Button closeBtn{this, "closeBtn", [this] { Talks::Close(info->sendActorID); }};
  Image tips{this, "tips"};
  Image chosen{this, "chosen"};
  Image icon{this, "icon"};
  Label playername{this, "playername"};

  Talks::Partner info;
};

// The chat panel, with tabs for private messages, for this server and for all servers.
class GeRenChatPanel final : public SinglePanel<GeRenChatPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void Hide() override;

 private:
  enum Page { Private, World, AllServers };

  void OnCreate() override;
  void OnSecond() override;
  bool IsSeen() const { return PagesAbove::Top() == &Object(); }
  void UpdateShowTalk();
  void ForgetTextForOther(int partner);
  void ShowLines(int partner);
  void UpdateShowTips();
  void OnSendBtnClick();
  void ForgetArrived();
  void OnReconnect();
  void TakeBack() { TakeBackLost(inputField, std::exchange(maybeLost, "")); }
  static std::string WhyNoTalk();
  void OnchakanBtnClick();
  void OnPingbiBtnClick();
  void OnqingkongBtnClick();

  Choice tabs{this,
              {{"menuPanel/gerenBtn", "私聊"},
               {"menuPanel/worldBtn", "世界"},
               {"menuPanel/menpaiBtn", "跨服"}},
              &GeRenChatPanel::UpdateShow};
  Image tipsGeren{this, "menuPanel/gerenBtn/tips"};
  Image tipsWorld{this, "menuPanel/worldBtn/tips"};
  Image tipsMenpai{this, "menuPanel/menpaiBtn/tips"};

  Group gerenChatPanel{this, "siliaoPanel"};
  Rows<SiLiaoPhotoItemUI> partners{this, "siliaoPanel/partners"};
  Label empty{this, "siliaoPanel/empty"};
  Rows<Text> talk{this, "siliaoPanel/talk"};
  Label silence{this, "siliaoPanel/silence"};
  int shownPartner = 0;
  std::vector<PrivateTalk> shownLines;
  Group keys{this, "siliaoPanel/keys"};
  Button chakanBtn{this, "siliaoPanel/keys/chakanBtn", &GeRenChatPanel::OnchakanBtnClick, "查看"};
  Button laheiBtn{this, "siliaoPanel/keys/laheiBtn", &GeRenChatPanel::OnPingbiBtnClick, "屏蔽", [] {
                    const auto partner = Talks::CurrentOrNext();
                    const bool isLover = partner && partner->sendActorID == Couple::LoverID();
                    return isLover ? "请先解除恋人关系" : WhyNoMoreBlocked();
                  }};
  Button qingkongBtn{this, "siliaoPanel/keys/qingkongBtn", &GeRenChatPanel::OnqingkongBtnClick,
                     "清空"};
  Input inputField{this, "siliaoPanel/inputBg/InputField", &GeRenChatPanel::OnSendBtnClick,
                   "说点什么……"};
  Button sendBtn{this, "siliaoPanel/inputBg/sendBtn", &GeRenChatPanel::OnSendBtnClick, "发送",
                 WhyNoTalk};
  Nested<GerenWorldChatShow> world{this, "worldPanel"};
  Nested<GeRenKuaFuChatShow> allServers{this, "kuafuPanel"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  int writesTo = 0;
  std::string textOnItsWay;  // what the player has written to him last, until it arrives
  std::string maybeLost;     // the same if the connection broke meanwhile
  Delay takingBack;          // runs after a reconnect, until maybeLost counts as lost
};

void GeRenChatPanel::OnCreate() {
  UpdateOn(
      {SocialChange::Talks, SocialChange::Blocked, SocialChange::Friends, PlayerChange::Couple});
  Notifier::Reg(SocialChange::Chats, {this, &GeRenChatPanel::UpdateShowTips});
  Notifier::Reg(SocialChange::Talks, {this, &GeRenChatPanel::ForgetArrived});
  Notifier::Reg("all anew", {this, &GeRenChatPanel::OnReconnect});
}

// Messages stay unread while another page covers the chat. This marks them as read afterwards.
void GeRenChatPanel::OnSecond() {
  if (IsSeen() && Talks::Unread() > 0) UpdateShow();
}

void GeRenChatPanel::Show() {
  tabs.Choose(Private);
  SinglePanel::Show();
}

void GeRenChatPanel::Hide() {
  SinglePanel::Hide();
  LocalCacheData::CheckChatTipsOpen();
  LocalCacheData::SaveChatCache();
  LocalCacheData::SaveDanYao();
}

void GeRenChatPanel::UpdateShow() {
  const int page = tabs.Chosen();
  gerenChatPanel.SetActive(page == Private);
  world.SetActive(page == World);
  allServers.SetActive(page == AllServers);
  if (page == Private) UpdateShowTalk();
  UpdateShowTips();
}

// Shows the player's private chats, and the messages of the open one.
void GeRenChatPanel::UpdateShowTalk() {
  const Talks::Partner partner = Talks::CurrentOrNext();
  ForgetTextForOther(partner ? partner->sendActorID : 0);
  if (IsSeen()) Talks::MarkRead();
  partners.Fill(Talks::Listed(), &SiLiaoPhotoItemUI::SetInfo);
  empty.SetActive(!partner);
  talk.SetActive(partner != nullptr);
  keys.SetActive(partner != nullptr);
  silence.SetActive(partner && Talks::LinesWith(partner->sendActorID).empty());
  if (partner) ShowLines(partner->sendActorID);
}

// When the player opens another chat, empties the input field, whose text was for the previous one.
void GeRenChatPanel::ForgetTextForOther(int partner) {
  if (writesTo == partner) return;
  writesTo = partner;
  inputField.SetText("");
  textOnItsWay.clear();
  maybeLost.clear();
}

// Shows the private chat with `partner`. If this is another chat than before, it begins at the
// newest message. Otherwise, a player who has scrolled up to older messages stays where he is.
void GeRenChatPanel::ShowLines(int partner) {
  const std::vector<PrivateTalk>& lines = Talks::LinesWith(partner);
  const bool isOtherChat = std::exchange(shownPartner, partner) != partner;
  if (isOtherChat)
    talk.Object().Get<ScrollView>()->ScrollToEnd();
  else
    KeepPlace(talk.Object(), shownLines, lines);
  shownLines = lines;
  talk.Fill(lines, [](Text& row, const PrivateTalk& line) { row.Set(InColours(line)); });
  talk.FollowEnd();  // scrolls to the new messages if he was at the end
}

void GeRenChatPanel::UpdateShowTips() {
  tipsGeren.SetActive(tabs.Chosen() != Private && Talks::Unread() > 0);
  tipsWorld.SetActive(tabs.Chosen() != World && Chats::worldTab.Unseen() > 0);
  tipsMenpai.SetActive(tabs.Chosen() != AllServers && Chats::allServers.Unseen() > 0);
}

std::string GeRenChatPanel::WhyNoTalk() {
  constexpr int leastLevel = 15, leastRealm = 5;
  if (!Talks::CurrentOrNext()) return "当前没有对象，无法聊天！";
  if (!Player().character01 || Player().character01->lv < leastLevel) return "15级以下无法聊天！";
  return Player().jingjieLevel < leastRealm ? "炼器期五层以下无法私聊！" : "";
}

// The Enter key calls this even if the button is disabled, so this repeats the button's checks.
void GeRenChatPanel::OnSendBtnClick() {
  const Talks::Partner partner = Talks::CurrentOrNext();
  const std::string text = inputField.GetText();
  if (const std::string why = WhyNoTalk(); !why.empty()) return MessageManger::Show(why);
  if (IsBlockedLine(text)) return;
  if (IsBlank(text)) return MessageManger::Show("输入内容为空！");
  // Wishes for the festival of lovers bring fireworks, if the partner is of another sex.
  if (text == "七夕快乐" && partner->sexID != Player().sexIndex) MyLauncher::Show("ShowLoverPanel");
  GreetForNewYear(partner->sendActorID, text);
  Model().CTosTextInfos(VQTEXTINFOTYPE_PRIVATE, text, partner->sendActorID, ChatLine::Words,
                        /*bKuaFu=*/false, /*args=*/{});
  textOnItsWay = text;  // returns to the input field if the connection breaks now
  inputField.SetText("");
  talk.Object().Get<ScrollView>()->ScrollToEnd();
}

// Returns the player's last message to the input field if it was lost with the connection. Waits a
// moment before, because the server may have got it, and then sends it once more for the chat.
void GeRenChatPanel::OnReconnect() {
  constexpr float secondsUntilRepeated = 5;
  if (!textOnItsWay.empty()) maybeLost = std::exchange(textOnItsWay, "");
  takingBack = After(secondsUntilRepeated, {this, &GeRenChatPanel::TakeBack});
}

// When the player's last message has arrived, forgets it.
void GeRenChatPanel::ForgetArrived() {
  const std::vector<PrivateTalk>& lines = Talks::LinesWith(writesTo);
  const auto last = std::find_if(lines.rbegin(), lines.rend(), [](const PrivateTalk& line) {
    return line.sendActorID == Player().actorID;
  });
  if (last == lines.rend()) return;
  for (std::string* text : {&textOnItsWay, &maybeLost})
    if (last->content == *text) text->clear();
}

void GeRenChatPanel::OnchakanBtnClick() {
  if (const auto partner = Talks::CurrentOrNext())
    Model().CTosViewOtherInfo(partner->sendActorID, ViewedOn::Profile, /*deleteHaoYouID=*/0);
}

void GeRenChatPanel::OnPingbiBtnClick() {
  if (const auto partner = Talks::CurrentOrNext())
    SureDialoguePanel::Show("屏蔽玩家",
                            "确定屏蔽玩家 " + PlainText(partner->sendActorName) + " 吗？", "lahei",
                            {.parama = partner->sendActorID});
}

void GeRenChatPanel::OnqingkongBtnClick() {
  if (const auto partner = Talks::CurrentOrNext())
    SureDialoguePanel::Show("聊天记录", "确认清空聊天记录吗，清空后将无法再找回聊天记录？",
                            "QingKongLiaoTian", {.parama = partner->sendActorID});
}

}  // namespace

void RegisterChatWindow() {
  MyLauncher::Add<GeRenChatPanel>("GeRenChatPanel", "聊天");
  SureDialoguePanel::AddAction(
      "lahei", [](const Question& about) { Model().CTosLaHei(about.parama, SilenceOp::Block); });
  SureDialoguePanel::AddAction("QingKongLiaoTian",
                               [](const Question& about) { Talks::Forget(about.parama); });
}
