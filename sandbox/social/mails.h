#pragma once

#include <vector>

#include "protocol/dungeon.h"
#include "sandbox/Visit.h"

// Puts a mail into the player's mailbox, as unread.
void SendMail(Visit& visit, GameServerMessage::MailInfo mail);
// Sends a mail from the game itself, which expires after a month. The version with a Player tells
// the client nothing, so he finds the mail at his next login, or when a new day begins.
void SendMail(Player& player, time_t now, const std::string& title, const std::string& content,
              std::vector<GameServerMessage::ItemInfo> items = {});
void SendMail(Visit& visit, const char* title, const char* content,
              std::vector<GameServerMessage::ItemInfo> items);
