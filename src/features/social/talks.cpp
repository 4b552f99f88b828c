#include "features/social/talks.h"

#include <algorithm>

#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/social/social.h"
#include "player/LocalCacheData.h"
#include "player/state/Find.h"
#include "protocol/friends.h"
#include "ui/screen.h"

namespace {

constexpr size_t mostLines = 30, mostListed = 5;

std::vector<Talks::Partner>& Partners() {
  return LocalCacheData::privateTalkPhotoList;
}

bool IsBlocked(int actorID) {
  return Player().heiMingDanInfoDic.contains(actorID);
}

bool IsVisible(const Talks::Partner& partner) {
  return !partner->bClosed && !IsBlocked(partner->sendActorID);
}

Talks::Partner Find(int actorID) {
  const auto found = std::ranges::find(Partners(), actorID,
                                       [](const auto& partner) { return partner->sendActorID; });
  return found == Partners().end() ? nullptr : *found;
}

void Choose(const Talks::Partner& partner) {
  LocalCacheData::SetPrivateTalkPhotoListChosen();
  if (partner) partner->bChosen = true;
}

void RedrawAndSave() {
  Notifier::Notify(SocialChange::Talks);
  LocalCacheData::CheckChatTipsOpen();
  LocalCacheData::SaveSoon(LocalCacheData::SaveChatCache);
}

// Adds a private chat with a new partner, whose name may be unknown until he answers.
Talks::Partner BeginTalk(const PrivateTalk& line) {
  auto partner = std::make_shared<PrivateTalkPhotoInfo>();
  partner->sendActorID = line.actorID;
  partner->sendActorName = std::to_string(line.actorID);
  if (const auto known = ::Find(Player().friendInfoDic, line.actorID)) {
    partner->sendActorName = ToolManager::GetUTF8Str(known->name);
    partner->shizhuangID = known->shizhuangID;
    partner->sexID = known->sex;
    partner->menpaiID = known->menpaiid;
  }
  return Partners().emplace_back(partner);
}

// Adds a message to its chat. Returns false if the chat contains it already, because the server
// sends the latest messages again after a reconnect.
bool AddIfNew(const PrivateTalk& talk) {
  auto& lines = LocalCacheData::privateTalks[talk.actorID];
  const auto isTheSame = [&](const PrivateTalk& known) {
    return known.sendTime == talk.sendTime && known.sendActorID == talk.sendActorID &&
           known.content == talk.content;
  };
  if (std::ranges::any_of(lines, isTheSame)) return false;
  if (lines.size() >= mostLines) lines.erase(lines.begin());
  lines.insert(std::ranges::upper_bound(lines, talk.sendTime, {}, &PrivateTalk::sendTime), talk);
  return true;
}

void SetFace(PrivateTalkPhotoInfo& partner, const PrivateTalk& his) {
  partner.sendActorName = his.sendActorName;
  partner.shizhuangID = his.shizhuangID;
  partner.sexID = his.sexID;
  partner.menpaiID = his.menpaiID;
  partner.bIsNpc = his.bIsNpc;
}

PrivateTalk FromServer(const GameServerMessage::PrivateTalks& line) {
  const bool isOwn = line.sendActorID == Player().actorID;
  return {.actorID = isOwn ? line.recvActorID : line.sendActorID,  // the partner
          .sendActorID = line.sendActorID,
          .recvActorID = line.recvActorID,
          .content = ToolManager::GetUTF8Str(line.content),
          .sendActorName = ToolManager::GetUTF8Str(line.sendActorName),
          .shizhuangID = line.shiZhuangID,
          .sexID = line.sexID,
          .menpaiID = line.menpaiID,
          .bIsNpc = line.bIsNpc,
          .sendTime = line.time};
}

}  // namespace

// Adds a private message to the chat with the other player. The chat is then unread, unless the
// message is the player's own or he has blocked the other one.
void Talks::Receive(const GameServerMessage::PrivateTalks& line) {
  const PrivateTalk talk = FromServer(line);
  if (!AddIfNew(talk)) return;
  const bool isOwn = talk.sendActorID == Player().actorID;
  Partner partner = Find(talk.actorID);
  if (!partner) partner = BeginTalk(talk);
  if (!isOwn) SetFace(*partner, talk);
  if (talk.sendTime >= partner->lastSendTime) {
    partner->lastSendTime = talk.sendTime;
    partner->bRead = isOwn || IsBlocked(talk.actorID);
    partner->bClosed = false;
  }
  RedrawAndSave();
}

// Opens the private chat with this player, or begins one.
void Talks::Open(const PrivateTalkPhotoInfo& with) {
  Partner partner = Find(with.sendActorID);
  if (!partner) {
    partner = Partners().emplace_back(std::make_shared<PrivateTalkPhotoInfo>(with));
    partner->lastSendTime = Main::_instance->GetCurrentTime();
  }
  partner->bRead = true;
  partner->bClosed = false;
  Choose(partner);
  RedrawAndSave();
}

void Talks::OpenNewest() {
  Choose(nullptr);
  CurrentOrNext();
  RedrawAndSave();
}

// Returns the partner of the open chat, or else opens the latest one. Returns nullptr if none.
Talks::Partner Talks::CurrentOrNext() {
  const auto& all = Partners();
  const auto chosen = std::ranges::find_if(
      all, [](const Partner& partner) { return partner->bChosen && IsVisible(partner); });
  if (chosen != all.end()) return *chosen;
  const std::vector<Partner> listed = Listed();
  const Partner next = listed.empty() ? nullptr : listed[0];
  Choose(next);
  return next;
}

void Talks::MarkRead() {
  const Partner partner = CurrentOrNext();
  if (!partner || std::exchange(partner->bRead, true)) return;
  LocalCacheData::CheckChatTipsOpen();
  LocalCacheData::SaveSoon(LocalCacheData::SaveChatCache);
}

// Returns the latest chats for the list on the panel, always including the open one.
std::vector<Talks::Partner> Talks::Listed() {
  std::vector<Partner> listed;
  std::ranges::copy_if(Partners(), std::back_inserter(listed), IsVisible);
  std::ranges::stable_sort(listed,
                           [](const Partner& a, const Partner& b) { return a->CompareTo(*b) < 0; });
  if (listed.size() <= mostListed) return listed;
  // If the chosen chat is too old for the list, it gets the last place.
  const auto last = listed.begin() + mostListed - 1;
  const auto chosen = std::find_if(last, listed.end(), [](auto& each) { return each->bChosen; });
  if (chosen != listed.end()) std::iter_swap(last, chosen);
  listed.resize(mostListed);
  return listed;
}

const std::vector<PrivateTalk>& Talks::LinesWith(int actorID) {
  static const std::vector<PrivateTalk> none;
  const auto lines = LocalCacheData::privateTalks.find(actorID);
  return lines == LocalCacheData::privateTalks.end() ? none : lines->second;
}

int Talks::Unread() {
  return int(std::ranges::count_if(
      Partners(), [](const Partner& partner) { return IsVisible(partner) && !partner->bRead; }));
}

void Talks::Close(int actorID) {
  const Partner partner = Find(actorID);
  if (!partner) return;
  partner->bClosed = true;
  CurrentOrNext();  // chooses another chat if this one was open
  RedrawAndSave();
}

void Talks::Forget(int actorID) {
  std::erase_if(Partners(),
                [&](const Partner& partner) { return partner->sendActorID == actorID; });
  LocalCacheData::privateTalks.erase(actorID);
  CurrentOrNext();
  RedrawAndSave();
}
