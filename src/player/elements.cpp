#include "player/elements.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"

// Returns how much of each of the five elements a mixture of herbs has.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs) {
  // The elements in the order of their cycle, by their numbers in the table of herbs.
  constexpr Elements types{1, 5, 4, 3, 2};
  Elements put{};
  for (const auto& [id, count] : herbs) {
    const Inventory* item = tables.inventory.Find(id);
    const YaoCaiData* herb =
        item && !item->values.empty() ? tables.yaocaidata.Find(item->values[0]) : nullptr;
    for (size_t i = 0; herb && i < put.size(); ++i)
      if (types[i] == herb->type) put[i] += herb->animaaMin * count;
  }
  // The elements form a cycle, in which each one strengthens the next and weakens the second after
  // it. Nothing is left of an element that meets more of the one that weakens it. But they act one
  // after the other: when metal has overcome the wood, water can still bring some of it back.
  Elements result = put;
  for (size_t actor = 0; actor < put.size(); ++actor) {
    const size_t stronger = (actor + 1) % put.size(), weaker = (actor + 2) % put.size();
    result[stronger] += std::min(put[actor], put[stronger]);
    const bool isOvercome = put[weaker] < put[actor];
    result[weaker] = isOvercome ? 0 : result[weaker] - put[actor];
  }
  return result;
}
