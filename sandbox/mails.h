#pragma once

#include "protocol/dungeon.h"
#include "sandbox/Visit.h"

// Puts a mail into the player's mailbox, as unread.
void SendMail(Visit& visit, GameServerMessage::MailInfo mail);
#pragma once

#include <vector>

#include "sandbox/Visit.h"

// A mail that arrives while the player is there.
void SendMail(Visit& visit, const char* title, const char* content,
              std::vector<GameServerMessage::ItemInfo> items);
