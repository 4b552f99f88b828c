#pragma once

#include <vector>

#include "engine/Shared.h"
#include "player/records/privatetalk.h"

namespace GameServerMessage {
struct PrivateTalks;
}

// The private messages, which are stored only on the device: the partners, the lines, and which
// talk is open. Blocked players are left out.
namespace Talks {

using Partner = Shared<PrivateTalkPhotoInfo>;

void Receive(const GameServerMessage::PrivateTalks& line);

// Opens the talk with that player, or begins one.
void Open(const PrivateTalkPhotoInfo& with);
void OpenNewest();
// Returns the partner of the open talk: the one whom the player has chosen, or else the latest.
// nullptr when there are no talks.
Partner Current();
void MarkRead();  // marks the open talk, which the player is reading

// Returns the partners in the row: the latest ones and the chosen one.
std::vector<Partner> Listed();
const std::vector<PrivateTalk>& LinesWith(int actorID);
int Unread();

void Close(int actorID);   // hides the talk until there is a new line
void Forget(int actorID);  // deletes the talk with all its lines

}  // namespace Talks
