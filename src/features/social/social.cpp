#include "features/social/social.h"

#include "features/social/chats.h"
#include "ui/screen.h"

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
