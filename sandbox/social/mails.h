#pragma once

#include <vector>

#include "protocol/dungeon.h"
#include "sandbox/Visit.h"

// Puts a mail into the player's mailbox, as unread.
void SendMail(Visit& visit, GameServerMessage::MailInfo mail);
// Sends a mail that expires after a month. The version with a Player doesn't notify the client.
void SendMail(Player& player, time_t now, const std::string& title, const std::string& content,
              std::vector<GameServerMessage::ItemInfo> items = {});
void SendMail(Visit& visit, const char* title, const char* content,
              std::vector<GameServerMessage::ItemInfo> items);
