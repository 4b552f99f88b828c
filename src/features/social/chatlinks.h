#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

// What a tap on the link of a line does. Nothing when the line doesn't say all that it takes.
void FollowLink(const GameServerMessage::TocTextInfos& line);
