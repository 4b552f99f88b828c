#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

// Follows the link in a chat message: joins a team, opens the search for a boss, shows an item, or
// accepts an invitation to stargazing. Does nothing if the message lacks the necessary numbers.
void FollowLink(const GameServerMessage::TocTextInfos& line);
