#pragma once

#include <string>

namespace GameServerMessage {
struct ViewOtherMainInfo;
}

// What has changed among friends, chats and mails, for the panels that show it.
enum class SocialChange {
  Friends,
  Blocked,  // a player was blocked or unblocked
  Talks,    // private: a line, a partner, or which talk is open
  Chats,    // public: a line, or which ones the player has seen
  Mails,
};

// Returns the player's place in his sect, as in 青云门长老（金丹一层修士）, or 散修 without a sect.
std::string PlaceInSect(const GameServerMessage::ViewOtherMainInfo& who);

// Why the player can't have more friends or block more players. Empty while he can.
std::string WhyNoMoreFriends();
std::string WhyNoMoreBlocked();

void RegisterSocial();

// RegisterSocial calls these.
void RegisterProfile();
void RegisterSheets();
void RegisterFriends();
void RegisterMails();
void RegisterRankings();
void RegisterChatWindow();
void RegisterChatButton();
void RegisterAnnouncements();
void RegisterGreeting();
