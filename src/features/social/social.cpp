#include "features/social/social.h"

#include "features/social/chats.h"
#include "ui/screen.h"

// Registers the pages for friends, chats, mails and rankings.
void RegisterSocial() {
  RegisterProfile();
  RegisterSheets();
  RegisterFriends();
  RegisterMails();
  RegisterRankings();
  RegisterChatWindow();
  RegisterChatButton();
  RegisterAnnouncements();
  RegisterGreeting();
  // The player's data own this listener, which clears his chats together with them.
  Notifier::Reg(PlayerChange::Reset, {PlayerInfoForSocket::_instance.Get(), Chats::ClearAll});
}
