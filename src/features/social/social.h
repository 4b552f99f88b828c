#pragma once

#include <string>

namespace GameServerMessage {
struct ViewOtherMainInfo;
}

// Panels pass these values to UpdateOn, so that they are redrawn after such a change.
enum class SocialChange {
  Friends,
  Blocked,  // a player was blocked or unblocked
  Talks,    // private messages, or which chat is open
  Chats,    // public messages, or which of them are unseen
  Mails,
};

// Returns a player's sect (散修 if none), office and realm, such as 青云门长老（金丹一层修士）.
std::string PlaceInSect(const GameServerMessage::ViewOtherMainInfo& who);

// Where a player's details are shown that were requested with CTosViewOtherInfo.
namespace ViewedOn {
enum : int { Profile = 1, Friends = 4, Rankings };
}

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
