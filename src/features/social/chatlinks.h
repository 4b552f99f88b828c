#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

// Does what the link of a line stands for. Does nothing when the line lacks some of the numbers for
// it.
void FollowLink(const GameServerMessage::TocTextInfos& line);
