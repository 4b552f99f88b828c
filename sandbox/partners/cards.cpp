#include "config/csvmanager.h"
#include "config/item.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Some cards make one of the next kind, and so does the dust of ancient treasures.
void Synthesise(Visit& visit, const TosHaoRenKaHeCheng& ask, TocHaoRenKaHeCheng& reply) {
  const CsvManager& tables = visit.server.tables;
  const Inventory* kind = tables.inventory.Find(ask.configID);
  const bool isDust = kind && kind->InventoryType == InventoryType::GuBaoLingChen;
  if (!kind || (!isDust && kind->InventoryType != InventoryType::Haorenka) ||
      !tables.inventory.Find(kind->param1))
    throw Refusal{RET_FAIL};
  int64_t price = isDust ? 20'000 : 5'000;
  for (int32_t i = 1; i < kind->lv; ++i) price *= 3;
  reply.UpGradeConfigID = kind->param1;
  Turn(visit, {.id = kind->id, .count = isDust ? 5 : 2},
       {{.id = reply.UpGradeConfigID, .count = 1}}, ask.times, price);
}

}  // namespace

void AnswerCards(GameServer& server) {
  server.On(Synthesise);
}
