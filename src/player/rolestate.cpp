#include <algorithm>

#include "config/csvmanager.h"
#include "config/guide.h"
#include "config/shop.h"
#include "config/vip.h"
#include "core/Notifier.h"
#include "engine/Log.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MenPaiInfo.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/artsrecords.h"
#include "player/records/palacerecords.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/fight.h"
#include "protocol/loginservice.h"
#include "protocol/role.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

using namespace GameServerMessage;

PlayerInfoForSocket::PlayerInfoForSocket() {
  _instance = this;
  MakeRecords();
}

PlayerInfoForSocket::~PlayerInfoForSocket() = default;

// Creates records that panels may read before the server has sent them.
void PlayerInfoForSocket::MakeRecords() {
  menpaiInfo = std::make_shared<::MenPaiInfo>();
  tianJiZhiZhengInfo = std::make_shared<TianJiZhiZhengInfo>();
  dongFuCanWuInfo = std::make_shared<DongFuCanWuInfo>();
  palace = std::make_shared<PalaceInfo>();
  visitedPalace = std::make_shared<PalaceInfo>();
}

namespace {

template <class Record>
using Stored = PlayerInfoForSocket::Stored<Record>;

template <class Record>
Stored<Record>& Begun(Stored<Record>& own, const Stored<Record>& first) {
  if (own.empty())
    for (const auto& [id, record] : first) own[id] = std::make_shared<Record>(*record);
  return own;
}

}  // namespace

Stored<ShopBuyTimesData>& PlayerInfoForSocket::shopBuyTimesData() const {
  return Begun(done.offers, CsvManager::_instance->getShopBuyTimesDataForInit);
}
Stored<GetTreayreItem>& PlayerInfoForSocket::getTreasureItemList() const {
  return Begun(done.chests, CsvManager::_instance->getTreasureItemListForInit);
}
Stored<YinDaoBtrue>& PlayerInfoForSocket::stepBtrue() const {
  return Begun(done.guides, CsvManager::_instance->yindaobTrue);
}
Stored<DeblockingManager>& PlayerInfoForSocket::unlockedButtons() const {
  return Begun(done.buttons, CsvManager::_instance->DeblockingManager);
}

// Stores what the account service has answered to the login. Later requests contain the two keys.
// bShiMing is true if the player has given his real name, and reShiMing if he must do so again.
void PlayerInfoForSocket::SetLoginData(const std::string& mtKey, const std::string& sKey,
                                       int userID, bool bShiMing, bool reShiMing) {
  this->mtKey = mtKey;
  this->sKey = sKey;
  platMainID = userID;
  this->bShiMing = bShiMing;
  this->reShiMing = reShiMing;
}

void PlayerInfoForSocket::SetActor(const LoginServerMessage::TocLogin& l) {
  actorID = l.actorID;
  acc = l.Acc;
  pwd = l.Psw;
  userID = l.userID;
}

void PlayerInfoForSocket::SetActor(const TocSetChar& l) {
  actorID = l.actorID;
  userID = l.userID;
}

// Clears what belongs to the player's character, so that another one can enter the game. The next
// login overwrites PlayerAccount and PlayerRole. Always returns true, because this can't fail.
bool PlayerInfoForSocket::ClearData() {
  static_cast<PlayerCounters&>(*this) = {};
  static_cast<PlayerPairs&>(*this) = {};
  static_cast<PlayerBags&>(*this) = {};
  static_cast<PlayerParty&>(*this) = {};
  static_cast<PlayerSocial&>(*this) = {};
  static_cast<PlayerFeatures&>(*this) = {};
  static_cast<PlayerPlaces&>(*this) = {};
  done = {};      // his purchases, opened chests, tutorial steps and unlocked buttons
  ++rolesEnded;   // tells panels to forget what they have kept for him (see OfRole)
  MakeRecords();  // panels may read these before the server has sent them
  // The offline version of the game stores the levels of his skills in a table.
  Log::Guard(*this, "reset of the tables", [] { CsvManager::_instance->ClearData(); });
  Notifier::Notify(PlayerChange::Reset);
  return true;
}
