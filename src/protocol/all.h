#pragma once

// Includes all messages, for the few files that need a list of all of them. Add new headers with
// messages here.
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/child.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/friends.h"
#include "protocol/loginservice.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/role.h"
#include "protocol/rooms.h"
#include "protocol/ruins.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
