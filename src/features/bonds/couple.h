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

namespace Couple {

Relation Stands();

int LoverID();  // 0 if the player has no lover
// Returns nullptr if the lover isn't in the player's list of friends.
Shared<GameServerMessage::FriendInfo> Lover();
// NameOf and LoverName only know the names of the player's friends. For other players, they return
// an empty text.
std::string NameOf(int actorID);
std::string LoverName();
bool IsHusband();
bool IsWife();

// Returns how often the couple has done this activity, and how often it still can.
GameServerMessage::KangLiInfo CounterOf(int activity);
constexpr int sweetTalk = 1107;
// Returns the activity that the couple is doing now, such as an outing, or nullptr.
const KangLiData* Running();

const GameServerMessage::HuaiYunInfo* Pregnancy();

}  // namespace Couple

// Toasts about an accepted (Yes) or declined (No) invitation, for the player who invited and for
// the other one. Empty texts aren't shown.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
