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

// The player and his lover or spouse.
namespace Couple {

Relation Stands();

int LoverID();  // 0 without one
// The lover's entry in the list of friends, or nullptr: it may be missing there.
Shared<GameServerMessage::FriendInfo> Lover();
// The name of a friend, ready for a label; empty for a player who is none.
std::string NameOf(int actorID);
std::string LoverName();
bool IsHusband();
bool IsWife();

// How far the couple has come with an activity, and how often it may do it today. All is 0 when it
// has never done it.
GameServerMessage::KangLiInfo CounterOf(int activity);
constexpr int sweetTalk = 1107;
// The activity that the couple is doing now, or nullptr.
const KangLiData* Running();

// The wife's pregnancy, or nullptr.
const GameServerMessage::HuaiYunInfo* Pregnancy();

}  // namespace Couple

// The toasts after one player has asked another, who has agreed or not: each side has its own. A
// side without a text gets no toast.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
