#include "player/elements.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"

Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs) {
  constexpr Elements types{1, 5, 4, 3, 2};  // indexed by the type in the table of herbs
  Elements put{};
  for (const auto& [id, count] : herbs) {
    const Inventory* item = tables.inventory.Find(id);
    const YaoCaiData* herb =
        item && !item->values.empty() ? tables.yaocaidata.Find(item->values[0]) : nullptr;
    for (size_t i = 0; herb && i < put.size(); ++i)
      if (types[i] == herb->type) put[i] += herb->animaaMin * count;
  }
  // The elements form a cycle, in which each one strengthens the next and weakens the one after
  // that.
  Elements result = put;
  for (size_t actor = 0; actor < put.size(); ++actor) {
    if (put[actor] == 0) continue;
    for (size_t target = 0; target < put.size(); ++target) {
      if (put[target] == 0) continue;
      const size_t way = (target + put.size() - actor) % put.size();
      if (way == 1) result[target] += std::min(put[actor], put[target]);
      if (way == 2) result[target] = put[target] < put[actor] ? 0 : result[target] - put[actor];
    }
  }
  return result;
}
