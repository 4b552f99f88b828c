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
  const bool isDust = kind && kind->InventoryType == InventoryType::GuBaoLingChen;
  if (!kind || (!isDust && kind->InventoryType != InventoryType::Haorenka) ||
      !tables.inventory.Find(kind->param1))
    throw Refusal{RET_FAIL};
  const Merging each = MergingOf(*kind);
  reply.UpGradeConfigID = kind->param1;
  ExchangeItems(visit, {.id = kind->id, .count = each.count},
                {{.id = reply.UpGradeConfigID, .count = 1}}, ask.times, each.price);
}

}  // namespace

void AnswerCards(GameServer& server) {
  server.On(Synthesise);
}
