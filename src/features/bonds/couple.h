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
// NameOf and LoverName return an empty text if the other player isn't a friend.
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

// What both players read when an invitation is accepted (Yes) or declined (No). Can be empty.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
