#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

// Follows a link in a chat message, for example to join a team.
void FollowLink(const GameServerMessage::TocTextInfos& line);
