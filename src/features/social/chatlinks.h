/*
 * Lets a tap on a chat message's link take effect.
 */
#pragma once

namespace GameServerMessage {
struct TocTextInfos;
}

void FollowLink(const GameServerMessage::TocTextInfos& line);
