#include "features/social/chats.h"

#include "config/columns.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/social/GonggaoTiaoManager.h"
#include "features/social/social.h"
#include "net/Answers.h"
#include "net/GlobleIPConfig.h"
#include "protocol/lines.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "ui/MyUiManger.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

bool IsBlocked(const TocTextInfos& line) {
  return IsOfOwnServer(line) && Player().heiMingDanInfoDic.contains(line.sendActorID);
}

std::vector<ChatChannel*> ChannelsOf(const TocTextInfos& line) {
  if (IsCall(line))
    return line.bKuaFu ? std::vector{&Chats::calls} : std::vector{&Chats::calls, &Chats::worldTab};
  return line.bKuaFu ? std::vector{&Chats::allServers}
                     : std::vector{&Chats::world, &Chats::worldTab};
}

// Returns whether the message says that somebody has drawn a rare fortune lot. Players who have
// never opened the panel for drawing lots don't see such news.
bool IsRareDraw(const TocTextInfos& line) {
  constexpr int rare = 3;
  return MyUiManger::GetUI("GuanyingLingqianPanel") && line.systemParams.size() > 3 &&
         ReadWhole(line.systemParams[3]).value_or(0) >= rare;
}

}  // namespace

void TakeBackLost(const Input& input, const std::string& lost) {
  if (lost.empty()) return;
  if (input.GetText().empty()) return input.SetText(lost);
  MessageManger::Show("消息未能发送：" + PlainText(lost));
}

void ChatChannel::AddOld(const TocTextInfos& line) {
  if (lines.size() >= maxChatNums) lines.pop_front();
  lines.push_back(std::make_shared<TocTextInfos>(line));
  Notifier::Notify(SocialChange::Chats);
}

void ChatChannel::Add(const TocTextInfos& line) {
  if (!IsBlocked(line)) ++unseen;
  AddOld(line);
}

void ChatChannel::Clear() {
  lines.clear();
  unseen = 0;
  Notifier::Notify(SocialChange::Chats);
}

std::vector<ChatChannel::Line> ChatChannel::Lines() const {
  std::vector<Line> shown;
  for (const Line& line : lines)
    if (!IsBlocked(*line)) shown.push_back(line);
  return shown;
}

void ChatChannel::MarkSeen() {
  if (std::exchange(unseen, 0)) Notifier::Notify(SocialChange::Chats);
}

void Chats::ClearAll() {
  for (ChatChannel* each : {&world, &worldTab, &allServers, &calls, &ruins}) each->Clear();
}

// The sender's key contains his server's id. Players of this server may have no key.
bool IsOfOwnServer(const TocTextInfos& line) {
  return line.sendActorKey.empty() ||
         ToolManager::GetServerID(line.sendActorKey) == Varne::GlobleIPConfig::currentServerData.id;
}

bool IsOwn(const TocTextInfos& line) {
  return !line.bIsNpc && line.sendActorID == Player().actorID && IsOfOwnServer(line);
}

std::string TrimmedText(const TocTextInfos& line) {
  return std::string(config::Trim(ToolManager::GetUTF8Str(line.content)));
}

bool IsCall(const TocTextInfos& line) {
  return line.systemType == ChatLine::TeamCall || line.systemType == ChatLine::BossCall ||
         line.systemType == ChatLine::StarsCall;
}

namespace GameServerMessage {

// Adds a message to the chats or announcements that show messages of its type.
void LogicModel::STocTextInfos(const TocTextInfos& reply) {
  switch (reply.type) {
    case VQTEXTINFOTYPE_WORLD:
      for (ChatChannel* channel : ChannelsOf(reply)) channel->Add(reply);
      break;
    case VQTEXTINFOTYPE_TEAM:
      if (reply.systemType == ChatLine::RuinsTeam) Chats::ruins.Add(reply);
      break;
    case VQTEXTINFOTYPE_TANCHUANG:
      Chats::calls.Add(reply);
      break;
    case VQTEXTINFOTYPE_SYSTEMNOTICE:
      if (Tables().paoMaDengData.Find(reply.systemType)) GonggaoTiaoManager::Announce(reply);
      break;
    case VQTEXTINFOTYPE_CHOUQIAN:
      if (IsRareDraw(reply)) GonggaoTiaoManager::Announce(reply);
      break;
    default:
      break;
  }
  // Other pages show some messages too, for example the map of a team's expedition.
  Answers<TocTextInfos>::Give(reply.type, reply);
}

// After each login, the server sends the player the latest public messages, which fill the chats
// anew, and news about who has drawn a fortune lot (chouqians), for the panel where lots are drawn.
void LogicModel::STocLiaoTianHuanCun(const TocLiaoTianHuanCun& reply) {
  for (ChatChannel* each : {&Chats::world, &Chats::worldTab, &Chats::allServers, &Chats::calls})
    each->Clear();
  for (const TocTextInfos& line : reply.liaotians)
    if (line.type == VQTEXTINFOTYPE_WORLD)  // not messages to a team, for example
      for (ChatChannel* channel : ChannelsOf(line)) channel->AddOld(line);
  chouqiansCache = reply.chouqians;
}

}  // namespace GameServerMessage
