#pragma once

#include <string>

namespace GameServerMessage {
struct ViewOtherMainInfo;
}

// What happened among other players, for the panels that show it.
enum class SocialChange {
  Friends,
  Blocked,  // somebody was blocked, or is so no longer
  Talks,    // the private ones: a line, a partner, or which one is open
  Chats,    // the public ones: a line, or what the player has seen of them
  Mails,
};

// 散修, or 青云门长老（金丹一层修士）
std::string PlaceInSect(const GameServerMessage::ViewOtherMainInfo& who);

// What is said to whoever has as many friends or blocked players as there may be; empty when there
// is room.
std::string WhyNoMoreFriends();
std::string WhyNoMoreBlocked();

void RegisterSocial();

// Its parts.
void RegisterProfile();
void RegisterSheets();
void RegisterFriends();
void RegisterMails();
void RegisterRankings();
void RegisterChatWindow();
void RegisterChatButton();
void RegisterAnnouncements();
void RegisterGreeting();
