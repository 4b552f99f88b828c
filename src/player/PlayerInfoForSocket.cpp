/*
 * Builds and destroys the player's state, which other code reaches through one static pointer.
 */
#include "player/PlayerInfoForSocket.h"

#include "config/csvmanager.h"
#include "player/CharacterData.h"
#include "player/records/MailData.h"
#include "player/records/MenPaiInfo.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/YiJiTeamData.h"
#include "player/records/arts.h"
#include "player/records/dress.h"
#include "player/records/dungeon.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

PlayerInfoForSocket::PlayerInfoForSocket() {
  // LocalCacheData dereferences this without a null check, so the object must exist before any
  // cache is read; constructing a second one redirects every user to it.
  _instance = this;
  menpaiInfo = std::make_shared<MenPaiInfo>();
  tianJiZhiZhengInfo = std::make_shared<TianJiZhiZhengInfo>();
  dongFuCanWuInfo = std::make_shared<DongFuCanWuInfo>();
}

// Defaulted here so that member destructors are generated where the record headers are included.
PlayerInfoForSocket::~PlayerInfoForSocket() = default;
