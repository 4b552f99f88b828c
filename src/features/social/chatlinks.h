#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

// Follows the link in a chat message, for example to join a team or to see an item.
void FollowLink(const GameServerMessage::TocTextInfos& line);
