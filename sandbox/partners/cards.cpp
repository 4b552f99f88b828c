#include "config/csvmanager.h"
#include "config/item.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/merging.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Merges cards of friendship (haorenka) or dust of ancient treasures into a better kind.
void Synthesise(Visit& visit, const TosHaoRenKaHeCheng& ask, TocHaoRenKaHeCheng& reply) {
  const CsvManager& tables = visit.server.tables;
  const Inventory* kind = tables.inventory.Find(ask.configID);
  const bool canBeMerged = kind && (kind->InventoryType == InventoryType::Haorenka ||
                                    kind->InventoryType == InventoryType::GuBaoLingChen);
  // param1 is the id of the better kind.
  const Inventory* better = canBeMerged ? tables.inventory.Find(kind->param1) : nullptr;
  if (!better) throw Refusal{RET_FAIL};
  const Merging cost = MergingOf(*kind);
  reply.UpGradeConfigID = better->id;
  ExchangeItems(visit, {.id = kind->id, .count = cost.count}, {{.id = better->id, .count = 1}},
                ask.times, cost.price);
}

}  // namespace

void AnswerCards(GameServer& server) {
  server.On(Synthesise);
}
