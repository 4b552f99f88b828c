#include "features/social/ChatBox.h"

#include "config/NetManager.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "engine/ScrollView.h"
#include "features/social/social.h"
#include "protocol/lines.h"
#include "protocol/welfare.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Writing one of these phrases in a public chat unlocks the hidden sect with this id.
constexpr std::pair<std::string_view, int> sectPhrases[] = {
    {"云鹤松风", 1030}, {"青灯古卷", 1031}, {"山河长宁", 1032}, {"明月清泉", 1033}};

// Unlocks the hidden sect whose phrase the text contains. A player can find only one of them so.
void KnockAtSects(const std::string& text) {
  const auto isUnlocked = [](const auto& phrase) {
    return std::ranges::count(Player().activeMenpaiList, phrase.second) > 0;
  };
  if (std::ranges::any_of(sectPhrases, isUnlocked)) return;
  for (const auto& [phrase, sect] : sectPhrases)
    if (text.find(phrase) != text.npos) {
      Model().CTosRequestMenpaiActive(sect);
      return;
    }
}

}  // namespace

ChatBox::ChatBox(ChatChannel& channel, bool isPlain, const ChatRules& rules)
    : channel(channel), isPlain(isPlain), rules(rules) {}

void ChatBox::OnCreate() {
  lines.Object().Get<ScrollView>()->widestFade = 24;  // older messages disappear softly
  for (SocialChange change : {SocialChange::Chats, SocialChange::Blocked})
    Notifier::Reg(change, {this, &ChatBox::OnChange});
  Notifier::Reg("all anew", {this, &ChatBox::OnReconnect});
}

// Returns whether the player's last message has arrived in the channel.
bool ChatBox::HasArrived() const {
  const std::vector<ChatChannel::Line> lines = channel.Lines();
  const auto last = std::find_if(lines.rbegin(), lines.rend(),
                                 [](const ChatChannel::Line& line) { return IsOwn(*line); });
  return last != lines.rend() && ToolManager::GetUTF8Str((*last)->content) == str;
}

void ChatBox::OnReconnect() {
  if (!std::exchange(isOnItsWay, false)) return;
  TakeBackLost(inputField, std::exchange(str, ""));
}

// Redraws the box in the next frame, because several messages may arrive at once.
void ChatBox::OnChange() {
  isOnItsWay = isOnItsWay && !HasArrived();
  if (Object().IsActiveInTree()) drawing = NextFrame({this, &ChatBox::Draw});
}

void ChatBox::Draw() {
  if (!Object().IsActiveInTree()) return;
  // The channel drops its oldest messages. A player who is reading further up stays where he is.
  const auto before = std::exchange(shown, channel.Lines());
  const auto stillThere = shown.empty() ? before.begin() : std::ranges::find(before, shown.front());
  const auto dropped = size_t(stillThere - before.begin());
  ScrollView::ForgetFirst(lines.Object(), dropped);
  lines.Fill(shown, [this](ChatItemUI& row, const ChatChannel::Line& line) {
    row.SetInfo(line, isPlain);
  });
  lines.FollowEnd();
  channel.MarkSeen();
}

std::string ChatBox::WhyNoTalk() const {
  return Player().maxMapID < rules.firstMap ? "通关30级地图方可聊天" : "";
}

// The Enter key calls this even if the button is disabled, so this repeats the button's checks.
void ChatBox::OnSendBtnClick() {
  const std::string text = inputField.GetText();
  if (const std::string why = WhyNoTalk(); !why.empty()) return MessageManger::Show(why);
  if (const std::string word = NetManager::_instance->CheckStringMingan(text); !word.empty())
    return MessageManger::Show(rules.namesBlockedWord
                                   ? fmt::format("包含敏感字 {} 请重新输入", word)
                                   : "包含敏感字请重新输入");
  // A phrase that unlocks a sect works even if the message is refused below as a repetition.
  if (rules.opensSects) KnockAtSects(text);
  if (IsBlank(text)) return MessageManger::Show("输入内容为空！");
  if (text == str) return MessageManger::Show("道友，请不要重复说话");  // a repetition
  str = text;
  isOnItsWay = true;
  Model().CTosTextInfos(VQTEXTINFOTYPE_WORLD, text, /*receiveActorID=*/0, ChatLine::Words,
                        rules.isToAllServers, /*args=*/{});
  inputField.SetText("");
  lines.Object().Get<ScrollView>()->ScrollToEnd();  // the player wants to see his own line
}
