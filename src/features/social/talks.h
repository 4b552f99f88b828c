#pragma once

#include <vector>

#include "engine/Shared.h"
#include "player/records/privatetalk.h"

namespace GameServerMessage {
struct PrivateTalks;
}

// The private talks, which only the device keeps: whom the player talks with, what was said, and
// which talk is open. Whoever is blocked takes no part.
namespace Talks {

using Partner = Shared<PrivateTalkPhotoInfo>;

void Receive(const GameServerMessage::PrivateTalks& line);

// Opens the talk with him, which may be a new one.
void Open(const PrivateTalkPhotoInfo& with);
void OpenNewest();
// The one whose talk is open: the newest, unless the player chose another. None when he has no
// talks.
Partner Current();
void MarkRead();  // the open one, which the player sees

// Who stands in the list: the latest, and whoever is chosen.
std::vector<Partner> Listed();
const std::vector<PrivateTalk>& LinesWith(int actorID);
int Unread();

void Close(int actorID);   // until somebody says something again
void Forget(int actorID);  // with all that was said

}  // namespace Talks
