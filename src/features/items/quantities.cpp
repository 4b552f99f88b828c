// The dialogs where the player chooses how many items to merge or to take apart.

#include "config/item.h"
#include "config/itemnames.h"
#include "core/ToolManager.h"
#include "features/items/items.h"
#include "player/decompose.h"
#include "rules/merging.h"
#include "ui/Cost.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"

// Lets the player choose how many items of this kind to take apart.
QuantityOffer Decomposing(const Inventory& item) {
  const int id = item.id, part = item.param2;
  return {.most = Player().ComputeInventoryNum(id),
          .costLine =
              [=, &item](int times) {  // a row of a table, which lives until the program ends
                return fmt::format("消耗:{}x{}，获得:{}x{}", item.name, times, ItemName(part),
                                   GetFenJieGain(item, times).items.at(0).count);
              },
          .refusal =
              [=](int times) { return times > Player().ComputeInventoryNum(id) ? "道具不足" : ""; },
          .send = [=](int times) { Model().CTosItemFenJie(id, times); }};
}

// Lets the player choose how often to merge items of this kind into a better one.
QuantityOffer Composing(const Inventory& item) {
  const int id = item.id, result = item.param1;
  const auto [each, price] = MergingOf(item);
  return {.most = Cost().Item(id, each).Coin(price).Times(),
          .costLine =
              [=, &item](int times) {  // a row of a table, which lives until the program ends
                const int64_t needed = int64_t{times} * each;
                return fmt::format("消耗:{}x{}、金钱:{}，获得:{}x{}", item.name, needed,
                                   ToolManager::NumShow(times * price), ItemName(result), times);
              },
          .refusal =
              [=](int times) {
                if (int64_t{times} * each > Player().ComputeInventoryNum(id)) return "道具不足";
                return Player().coin < times * price ? "金钱不足" : "";
              },
          .send = [=](int times) { Model().CTosHaoRenKaHeCheng(id, times); }};
}
