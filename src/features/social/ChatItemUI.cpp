#include "features/social/ChatItemUI.h"

#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/menpai.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/social/social.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the line above a message, with its writer's server, sect and name.
std::string NameLine(const TocTextInfos& line, bool isAdventure) {
  std::string text;
  // The key contains the writer's server. A message without a key comes from this server.
  const bool isOfThisServer = line.sendActorKey.empty();
  if (!isOfThisServer)
    text = TextManager::SetColor(fmt::format("s{}.", ToolManager::GetServerID(line.sendActorKey)),
                                 ColorMySelf::Green);
  const MenpaiData* sect = Tables().menpaiData.Find(line.menpaiID);
  if (line.type != VQTEXTINFOTYPE_TEAM)  // messages to a team are shown without the sect
    text += sect ? TextManager::SetColor(" [" + sect->name + "]", ColorMySelf::Orange)
                 : TextManager::SetColor(" [散修]", ColorMySelf::Dark);
  text += TextManager::SetColor(PlayerName(line.sendActorName), ColorMySelf::SkyBlue);
  if (line.bIsNpc) text += TextManager::SetColor(" （系统人物）", ColorMySelf::Violet);
  constexpr int moderator = 1;
  if (isAdventure && isOfThisServer && line.jobFlag == moderator)
    text += TextManager::SetColor("★神罚使★", ColorMySelf::Red);
  return text;
}

// `tag` begins with "<" and ends with the next ">".
bool IsColourTag(std::string_view tag) {
  const bool containsAnother = tag.rfind('<') > 0;
  return tag == "</color>" || (tag.starts_with("<color=#") && !containsAnother);
}

// Keeps colour tags in a chat message, but turns all other tags into plain text.
std::string OnlyColours(std::string_view written) {
  std::string text;
  while (!written.empty()) {
    const size_t tag = std::min(written.find('<'), written.size());
    text += PlainText(written.substr(0, tag));
    written.remove_prefix(tag);
    if (written.empty()) break;
    const size_t end = written.find('>');
    const bool isColour = end != written.npos && IsColourTag(written.substr(0, end + 1));
    // The wide "＜" looks like "<", but doesn't begin a tag.
    text += isColour ? written.substr(0, end + 1) : "＜";
    written.remove_prefix(isColour ? end + 1 : 1);
  }
  return text;
}

// Returns the text of the link in a call, a message in which a player looks for help or company.
const char* CaptionOfCall(const TocTextInfos& call) {
  if (call.systemType == ChatLine::BossCall) return "[点击帮助]";
  if (call.systemType == ChatLine::StarsCall) return "[点击观星]";
  // The leader of a team for ruins decides who may join it.
  constexpr size_t purpose = 3;  // the place of a value of TeamFor
  const auto& params = call.systemParams;
  const bool isForRuins =
      params.size() > purpose && params[purpose] == std::to_string(TeamFor::Ruins);
  return isForRuins ? "[点击申请]" : "[点击进组]";
}

// Returns the name of the item that somebody shows in the chat. Such a message contains three
// numbers: the id of this kind of item, who wears it, and its index in its owner's bags.
std::string CaptionOfItem(const TocTextInfos& line) {
  if (line.systemParams.size() != 3) return "";
  const Inventory* item = Tables().inventory.Find(std::atoi(line.systemParams[0].c_str()));
  return item ? TextManager::SetQualityColor("【" + item->name + "】", item->quality) : "";
}

// Returns the text of a message's link, or "". Only the adventure page links to calls for help.
std::string Caption(const TocTextInfos& line, bool isAdventure) {
  if (line.systemType == ChatLine::ItemLink) return CaptionOfItem(line);
  if (!isAdventure || !IsCall(line)) return "";
  return TextManager::SetColor(CaptionOfCall(line), ColorMySelf::Orange);
}

// Some titles give a colour to what their holders say. Returns the text in this title's colour.
std::string InColourOf(int titleID, const std::string& text) {
  const ChenghaoData* title = Tables().chenghaoData.Find(titleID);
  const bool hasColour = title && title->colors != "0";
  return hasColour && !text.empty() ? TextManager::SetColor(text, title->colors) : text;
}

// Returns a message as the chat shows it, with its link at the end.
std::string Content(const TocTextInfos& line, bool isAdventure) {
  const std::string words = TrimmedText(line);
  const bool isTyped = line.systemType == ChatLine::Words && !line.bIsNpc;
  std::string text = isTyped ? PlainText(words) : OnlyColours(words);  // players can't type colours
  // On the adventure page, a message has the colour of its writer's title. Only calls for help,
  // which the game writes in his name, keep the colours that it has given them.
  if (isAdventure && !IsCall(line)) text = InColourOf(line.chengHaoID, text);
  const std::string caption = Caption(line, isAdventure);
  if (caption.empty()) return text;
  return text + (text.empty() ? "" : " ") + "<link=go>" + caption + "</link>";
}

}  // namespace

// The widgets on one side of a row. The player's own messages are on the right, others on the left.
ChatItemUI::Side::Side(ChatItemUI* line, const std::string& name)
    : group(line, name),
      btn(line, name + "/icon", &ChatItemUI::OnBtnClick),
      icon(line, name + "/icon"),
      kuang(line, name + "/icon/kuang"),
      nameText(line, name + "/nameText"),
      bg(line, name + "/bg"),
      contentText(line, name + "/bg/contentText") {
  contentText.OnLink({line, [line] { line->OnClickBtnClick(); }});
}

// Shows a chat message. All chats are plain except those on the adventure panel, which also mark
// moderators, use the colours of the writers' titles, and have links to answer calls for help.
void ChatItemUI::SetInfo(const ChatChannel::Line& line, bool isPlain) {
  const bool isAdventure = !isPlain;
  info = line;
  const bool isOwn = IsOwn(*line);
  chatText.group.SetActive(!isOwn);
  chatTextSelf.group.SetActive(isOwn);
  const Side& side = isOwn ? chatTextSelf : chatText;
  side.icon.SetPicture("head " +
                       PlayerInfoForSocket::GetSexIndexIconName(line->shiZhuangID, line->sexID));
  // Messages don't contain the writer's realm, so every portrait has the frame for this player's.
  constexpr int ownRealm = 0;  // GetXianFlagKuang takes 0 for the player's own realm
  side.kuang.SetPicture(Player().GetXianFlagKuang(ownRealm, /*sanxianLv=*/0));
  side.nameText.SetText(NameLine(*line, isAdventure));
  side.contentText.SetText(Content(*line, isAdventure));
  // While a message with a link is pressed, it gets a little smaller, as buttons do.
  side.contentText.Object().Get<TouchArea>()->isShrinking = !Caption(*line, isAdventure).empty();
  FitBubble();
}

void ChatItemUI::FitBubble() {
  if (!info) return;
  const Side& side = IsOwn(*info) ? chatTextSelf : chatText;
  constexpr float padding = 34, widest = 390;
  side.bg.SetSize({std::min(side.contentText.PreferredWidth() + padding, widest), 0});
}

void ChatItemUI::OnBtnClick() {
  if (info->bIsNpc && info->sendActorID < 1) return;
  if (!IsOfOwnServer(*info)) return MessageManger::Show("该玩家不是本服玩家！");
  Model().CTosViewOtherInfo(info->sendActorID, ViewedOn::Profile, /*deleteHaoYouID=*/0);
}
