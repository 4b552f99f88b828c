#include "features/social/social.h"

#include "features/social/chats.h"
#include "ui/screen.h"

// Registers the pages for friends, chats, mails and rankings. When the player's data are cleared,
// his chats are cleared, too.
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
  Notifier::Reg(PlayerChange::Reset, {PlayerInfoForSocket::_instance.Get(), Chats::ClearAll});
}
