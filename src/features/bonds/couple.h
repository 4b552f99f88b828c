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

// The player and whom he loves.
namespace Couple {

Relation Stands();

int LoverID();  // 0 without one
// As the friends' list knows him; it doesn't always.
Shared<GameServerMessage::FriendInfo> Lover();
// Ready for a label. Empty for somebody who is no friend.
std::string NameOf(int actorID);
std::string LoverName();
bool IsHusband();
bool IsWife();

// What they have done of that, and how often they may do so today. All 0 when they haven't yet.
GameServerMessage::KangLiInfo CounterOf(int activity);
constexpr int sweetTalk = 1107;
// What they are doing now.
const KangLiData* Running();

// None unless she is with child.
const GameServerMessage::HuaiYunInfo* Pregnancy();

}  // namespace Couple

// One has asked another player, who has answered; both hear of it in words of their own. A side
// without words hears nothing.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
