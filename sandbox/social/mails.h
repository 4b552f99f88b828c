#pragma once

#include <vector>

#include "protocol/dungeon.h"
#include "sandbox/Visit.h"

// Puts a mail into the player's mailbox, as unread.
void SendMail(Visit& visit, GameServerMessage::MailInfo mail);
// Sends one of the game's own mails, which stay for a month. Without a visit the player finds it at
// his next login, or at dawn.
void SendMail(Player& player, time_t now, const std::string& title, const std::string& content,
              std::vector<GameServerMessage::ItemInfo> items = {});
void SendMail(Visit& visit, const char* title, const char* content,
              std::vector<GameServerMessage::ItemInfo> items);
