#pragma once

#include <string>

#include "engine/Shared.h"
#include "protocol/kinds.h"

struct KangLiData;

namespace GameServerMessage {
struct FriendInfo;
struct HuaiYunInfo;
struct KangLiInfo;
}  // namespace GameServerMessage

// Functions about the player and his lover, whom he can marry.
namespace Couple {

Relation Stands();

int LoverID();  // 0 if the player has no lover
// Returns nullptr if the lover isn't in the player's list of friends.
Shared<GameServerMessage::FriendInfo> Lover();
// Returns the name of a friend, or an empty text if the player has no such friend.
std::string NameOf(int actorID);
std::string LoverName();
bool IsHusband();
bool IsWife();

// Returns how often the couple has done this activity, and how often it still can.
GameServerMessage::KangLiInfo CounterOf(int activity);
constexpr int sweetTalk = 1107;
// Returns the activity that the couple is doing now, such as an outing, or nullptr.
const KangLiData* Running();

// Returns nullptr if the wife isn't pregnant.
const GameServerMessage::HuaiYunInfo* Pregnancy();

}  // namespace Couple

// The toasts for the answer to an invitation. No toast is shown for an empty text.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
