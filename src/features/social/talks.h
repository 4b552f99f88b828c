#pragma once

#include <vector>

#include "engine/Shared.h"
#include "player/records/privatetalk.h"

namespace GameServerMessage {
struct PrivateTalks;
}

// The player's private chats. Their messages are only saved on his device.
namespace Talks {

using Partner = Shared<PrivateTalkPhotoInfo>;

void Receive(const GameServerMessage::PrivateTalks& line);

void Open(const PrivateTalkPhotoInfo& with);
void OpenNewest();
Partner CurrentOrNext();
void MarkRead();  // marks the messages of the open chat as read

std::vector<Partner> Listed();
const std::vector<PrivateTalk>& LinesWith(int actorID);
int Unread();

void Close(int actorID);   // hides the chat until a new message arrives
void Forget(int actorID);  // deletes the chat with all its messages

}  // namespace Talks
