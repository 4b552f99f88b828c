#include "features/social/ChatItemUI.h"

#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/menpai.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/social/chatlinks.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the line above a message, with its writer's server, sect and name. If isPlain is false,
// it also marks censors of this server (神罚使).
std::string NameLine(const TocTextInfos& line, bool isPlain) {
  std::string text;
  // The key contains the writer's server. A message without a key comes from this server.
  if (!line.sendActorKey.empty())
    text = TextManager::SetColor(fmt::format("s{}.", ToolManager::GetServerID(line.sendActorKey)),
                                 ColorMySelf::Green);
  const MenpaiData* sect = Tables().menpaiData.Find(line.menpaiID);
  if (line.type != VQTEXTINFOTYPE_TEAM)
    text += sect ? TextManager::SetColor(" [" + sect->name + "]", ColorMySelf::Orange)
                 : TextManager::SetColor(" [散修]", ColorMySelf::Dark);
  text += TextManager::SetColor(PlayerName(line.sendActorName), ColorMySelf::SkyBlue);
  if (line.bIsNpc) text += TextManager::SetColor(" （系统人物）", ColorMySelf::Violet);
  const bool isCensor = line.jobFlag == 1 && line.sendActorKey.empty();
  if (isCensor && !isPlain) text += TextManager::SetColor("★神罚使★", ColorMySelf::Red);
  return text;
}

std::string Trimmed(std::string_view text) {
  constexpr const char* blanks = " \t\r\n";
  const size_t begin = text.find_first_not_of(blanks);
  if (begin == text.npos) return "";
  return std::string(text.substr(begin, text.find_last_not_of(blanks) + 1 - begin));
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
    const std::string_view whole = written.substr(0, end == written.npos ? 1 : end + 1);
    const bool isColour =
        whole == "</color>" || (whole.starts_with("<color=#") && whole.find('<', 1) == whole.npos);
    // The wide "＜" looks like "<", but doesn't begin a tag.
    text += isColour ? whole : "＜";
    written.remove_prefix(isColour ? whole.size() : 1);
  }
  return text;
}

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

// Returns the text that the player can tap in a message, such as the name of an item, or an empty
// text if there is none. If isPlain is true, only names of items can be tapped.
std::string Caption(const TocTextInfos& line, bool isPlain) {
  const auto& params = line.systemParams;
  if (line.systemType == ChatLine::ItemLink) {
    const bool namesItem = params.size() == 3;
    const Inventory* item =
        namesItem ? Tables().inventory.Find(std::atoi(params[0].c_str())) : nullptr;
    return item ? TextManager::SetQualityColor("【" + item->name + "】", item->quality) : "";
  }
  if (isPlain || !IsCall(line)) return "";
  return TextManager::SetColor(CaptionOfCall(line), ColorMySelf::Orange);
}

// Returns a message as it is shown. Some titles give their holders' words a colour.
std::string Content(const TocTextInfos& line, bool isPlain) {
  const std::string said = Trimmed(ToolManager::GetUTF8Str(line.content));
  const bool isOfPlayer = line.systemType == ChatLine::Words && !line.bIsNpc;
  std::string text = isOfPlayer ? PlainText(said) : OnlyColours(said);
  if (!isPlain && !IsCall(line) && !text.empty()) {
    const ChenghaoData* title = Tables().chenghaoData.Find(line.chengHaoID);
    if (title && title->colors != "0") text = TextManager::SetColor(text, title->colors);
  }
  const std::string caption = Caption(line, isPlain);
  if (caption.empty()) return text;
  return text + (text.empty() ? "" : " ") + "<link=go>" + caption + "</link>";
}

}  // namespace

// A row has two such groups of widgets: one for the player's own messages, one for those of others.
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

// Shows a chat message. The player's own messages have other widgets than those of the others.
void ChatItemUI::SetInfo(const ChatChannel::Line& line, bool isPlain) {
  info = line;
  const bool isOwn = IsOwn(*line);
  chatText.group.SetActive(!isOwn);
  chatTextSelf.group.SetActive(isOwn);
  const Side& side = isOwn ? chatTextSelf : chatText;
  side.icon.SetPicture("head " +
                       PlayerInfoForSocket::GetSexIndexIconName(line->shiZhuangID, line->sexID));
  // Messages don't contain the writer's realm, so all portraits get the frame for the player's own
  // realm.
  side.kuang.SetPicture(Player().GetXianFlagKuang(/*jingJieLv=*/0, /*sanxianLv=*/0));
  side.nameText.SetText(NameLine(*line, isPlain));
  side.contentText.SetText(Content(*line, isPlain));
  side.contentText.Object().Get<TouchArea>()->isShrinking = !Caption(*line, isPlain).empty();
  FitBubble();
}

void ChatItemUI::FitBubble() {
  if (!info) return;
  const Side& side = IsOwn(*info) ? chatTextSelf : chatText;
  constexpr float padding = 34, widest = 390;
  side.bg.SetSize({std::min(side.contentText.PreferredWidth() + padding, widest), 0});
}

void ChatItemUI::OnBtnClick() {
  constexpr int profile = 1;
  if (info->bIsNpc && info->sendActorID < 1) return;
  if (!IsOfOwnServer(*info)) return MessageManger::Show("该玩家不是本服玩家！");
  Model().CTosViewOtherInfo(info->sendActorID, profile, /*deleteHaoYouID=*/0);
}

void ChatItemUI::OnClickBtnClick() {
  FollowLink(*info);
}
