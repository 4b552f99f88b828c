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

// Functions about the player and his lover, who becomes his husband or wife after a wedding.
namespace Couple {

Relation Stands();

int LoverID();  // 0 if the player has no lover
// Returns the lover's entry in the player's list of friends, or nullptr if the list doesn't contain
// it.
Shared<GameServerMessage::FriendInfo> Lover();
// Returns the name of a friend, ready to be shown in a text. The result is empty if the player has
// no such friend.
std::string NameOf(int actorID);
std::string LoverName();
bool IsHusband();
bool IsWife();

// Returns the record of one activity that couples can do together: how often the couple can still
// do it, how often it has done it, and how much of the place it has explored. Everything is 0 if it
// has never done it.
GameServerMessage::KangLiInfo CounterOf(int activity);
constexpr int sweetTalk = 1107;
// Returns the activity that the couple is doing now, such as an outing, or nullptr.
const KangLiData* Running();

// Returns the state of the wife's pregnancy and of the birth, or nullptr if she isn't pregnant.
const GameServerMessage::HuaiYunInfo* Pregnancy();

}  // namespace Couple

// The toasts for the answer to an invitation. The player who has invited and the one who has
// answered get different texts. An empty text means that there is no toast.
struct Agreement {
  std::string askerYes = {}, askerNo = {}, otherYes = {}, otherNo = {};

  void Tell(bool hasAsked, bool agrees) const;
};
