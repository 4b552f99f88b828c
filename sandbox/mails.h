#pragma once

#include "protocol/dungeon.h"
#include "sandbox/Visit.h"

// Puts a mail into the player's mailbox, as unread.
void SendMail(Visit& visit, GameServerMessage::MailInfo mail);
