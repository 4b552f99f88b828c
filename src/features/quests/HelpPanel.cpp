/*
 * Fills one text page for several uses: help texts, guides, reward previews and logs of events
 * between players. The Show overloads here choose a caption, a title and a body, hand them to Set
 * if they know the type, and end with Open, which sizes the page, shows it and scrolls to the top.
 * A log joins the texts of its events in the order given, and an event that yields an empty text
 * adds nothing.
 */
#include "features/quests/HelpPanel.h"

#include "config/columns.h"
#include "config/couple.h"
#include "config/guide.h"
#include "config/helptexts.h"
#include "core/ToolManager.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "ui/screen.h"

using config::Lines;
using namespace GameServerMessage;

namespace {

// Both logs hold names that other players chose.
std::string NameOf(std::string_view name) {
  return PlainText(ToolManager::GetUTF8Str(name));
}

std::string When(int time) {
  return ToolManager::LongDateTimeToDateTimeString(time) + " ";
}

// Returns one finished line with its own line break, or an empty text for other types, so the
// caller can append the result without a check.
std::string Say(const ShiTuEvent& event) {
  const auto line = [&](const char* what) {
    return When(event.opTime) + NameOf(event.opName) + what;
  };
  switch (event.type) {
    case VQShiTuOpTYPE_JOIN:
      return line("加入了师门\n");
    case VQShiTuOpTYPE_LEAVE:
      return line("离开了师门\n");
    case VQShiTuOpTYPE_CHUSHI:
      return line("出师了\n");
    default:
      return "";
  }
}

std::string Say(const LoverEvent& event) {
  // The event names both players, so the partner is the one who isn't the player: for player 7,
  // actor 7 with target 9 gives 9, and so does actor 9 with target 7.
  const int partner = event.targetID == Player().actorID ? event.actorID : event.targetID;
  const auto friendOf = Player().friendInfoDic.find(partner);
  // The name comes only from the friend list, so an event with someone who isn't on it leaves no
  // line.
  if (friendOf == Player().friendInfoDic.end()) return "";
  const std::string who = When(event.time) + NameOf(friendOf->second->name);
  if (event.eventType == 2) return who + "和你结为夫妻\n";
  if (event.eventType == 1) return who + "和你结为恋人\n";
  return "";
}

}  // namespace

void HelpPanel::Set(const std::string& caption, const std::string& title, const std::string& desc) {
  panelText.SetText(caption);
  titleText.SetText(title);
  descText.SetText(desc);
}

void HelpPanel::Open(float height) {
  // A page that was just made has a place, but no size yet.
  Object().SetSize({Object().GetPlacement().size.x, height});
  Show();
  view.ScrollToTop();
}

void HelpPanel::Show(const std::string& title, const std::string& key, const std::string&,
                     float height) {
  Set("帮助", title, GetHelpTextExist(key));
  Open(height);
}

void HelpPanel::Show(const std::string& title, const std::string& key, HelpTextLoadType type) {
  using enum HelpTextLoadType;
  static const std::map<HelpTextLoadType, const char*> captions = {
      {HelpTextPath, "帮助"},        {BossInfo, "首领信息"},     {FuQiIntroduction, "玩法介绍"},
      {ShenMiShopPanel, "神秘商店"}, {LingGenPanel, "灵根攻略"}, {KangLiQingShen, "游玩攻略"},
      {LianDanHelp, "炼丹玩法"},     {LianQiHelp, "炼器玩法"},   {DaTi, "答题玩法"},
      {BossZhuanJi, "首领传记"}};
  // For these two types, key is the name of a help text to look up. For the others, key is itself
  // the text.
  const bool isPage = type == HelpTextPath || type == BossZhuanJi;
  if (const auto caption = captions.find(type); caption != captions.end())
    Set(caption->second, title, isPage ? GetHelpTextExist(key) : Lines(key));
  Open();
}

void HelpPanel::Show(const HelpData& data) {
  if (data._type == HelpTextLoadType::HelpTextPath)
    Set(data._name, data._subhead, Lines(data._desc));
  Open();
}

void HelpPanel::Show(const std::string&, const std::string& title, const std::string& desc) {
  Set("奖励预览", title, desc);
  Open();
}

void HelpPanel::Show(const std::string&, const std::vector<ShiTuEvent>& events,
                     HelpTextLoadType type) {
  std::string log;
  for (const ShiTuEvent& event : events) log += Say(event);
  if (type == HelpTextLoadType::ShituShijianPanel) Set("事件", "师门事件", log);
  Open();
}

void HelpPanel::Show(const std::string&, const std::vector<LoverEvent>& events,
                     HelpTextLoadType type) {
  std::string log;
  if (type == HelpTextLoadType::KangLiQingShen) {
    for (const LoverEvent& event : events) log += GetLoverEventKangliInfo(event);
    Set("记录", "情深似海", log);
  } else if (type == HelpTextLoadType::FuQiShiJianPanel) {
    for (const LoverEvent& event : events) log += Say(event);
    Set("事件", "爱情回忆", log);
  }
  Open();
}

std::string HelpPanel::GetLoverEventKangliInfo(const LoverEvent& item) {
  const PlayerInfoForSocket& player = Player();
  std::string name, outing;
  // The partner comes from loverData, not from the event, so every line of the log has the same
  // name. It stays empty without loverData or if the partner isn't in the friend list, and the
  // line is still written.
  if (const auto& couple = player.loverData) {
    const int partner = player.actorID == couple->womenID ? couple->manID : couple->womenID;
    const auto friendOf = player.friendInfoDic.find(partner);
    if (friendOf != player.friendInfoDic.end()) name = NameOf(friendOf->second->name);
  }
  if (const KangLiData* row = Tables().kangliData.Find(item.param)) outing = row->name;
  const bool isMine = item.actorID == player.actorID;
  const auto line = [&](const std::string& what) { return When(item.time) + what + "\n"; };

  constexpr int map = 5, poem = 6, rite = 7, sweetTalk = 8;
  constexpr int begun = 0, cancelled = 1, done = 2;
  // Type and flag make one number: 6 and 1 give 61, a cancelled poem. This is unambiguous only
  // while flagParam stays within 0 to 9, as type 5 with flag 10 would also give 60. Types 7 and 8
  // match only with flag 0.
  switch (item.eventType * 10 + item.flagParam) {
    case map * 10 + begun:
      return line(name + "和你在《" + outing + "》地图游玩");
    case map * 10 + cancelled:
      return line(isMine ? "你取消与" + name + "的地图的游玩"
                         : name + "取消与你在《" + outing + "》地图的游玩");
    case map * 10 + done:
      return line(name + "和你在《" + outing + "》地图完成了游玩");
    case poem * 10 + begun:
      return line(name + "与你开始吟诵《" + outing + "》");
    case poem * 10 + cancelled:
      return line(isMine ? "你取消与" + name + "的诗词吟诵"
                         : name + "取消与你吟诵《" + outing + "》");
    case poem * 10 + done:
      return line(name + "与你熟读了《" + outing + "》");
    case rite * 10:
      return line(name + "与你进行了夫妻之礼");
    case sweetTalk * 10:
      return line(name + "与你进行了情话");
    default:
      return "";
  }
}
