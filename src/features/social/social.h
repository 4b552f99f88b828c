#pragma once

#include <string>

namespace GameServerMessage {
struct ViewOtherMainInfo;
}

// What can change about friends, chats and mails. A panel calls UpdateOn with these values, so that
// it is redrawn after such a change.
enum class SocialChange {
  Friends,
  Blocked,  // a player was blocked or unblocked
  Talks,    // private messages, or which chat is open
  Chats,    // public messages, or which of them are unseen
  Mails,
};

// Returns a player's sect, his office there and his realm of cultivation, such as
// 青云门长老（金丹一层修士）. For a player without a sect it returns 散修.
std::string PlaceInSect(const GameServerMessage::ViewOtherMainInfo& who);

// Return why the player can't add another friend, or block another player. The text is empty if he
// can.
std::string WhyNoMoreFriends();
std::string WhyNoMoreBlocked();

void RegisterSocial();

// RegisterSocial calls these functions.
void RegisterProfile();
void RegisterSheets();
void RegisterFriends();
void RegisterMails();
void RegisterRankings();
void RegisterChatWindow();
void RegisterChatButton();
void RegisterAnnouncements();
void RegisterGreeting();
