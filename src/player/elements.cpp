#include "player/elements.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"

// The elements form a cycle: metal, water, wood, fire, earth. Each strengthens the next one and
// weakens the one after that. Returns what is left of the amounts in `put`: 20 metal, 10 water and
// 10 wood become 20 metal, 20 water and 10 wood.
static Elements AfterReaction(const Elements& put) {
  constexpr size_t water = 1, earth = 4;
  Elements left{};
  for (size_t i = 0; i < put.size(); ++i) {
    const int strengthener = put[(i + 4) % 5], weakener = put[(i + 3) % 5];  // 1 and 2 before it
    left[i] = std::max(put[i] - weakener, 0) + std::min(put[i], strengthener);
  }
  // Metal acts first and earth last, so water is strengthened before it is weakened. If there is
  // more earth than water, earth also destroys what metal has added.
  if (put[earth] > put[water]) left[water] = 0;
  return left;
}

// Returns how much of each of the five elements a mixture of herbs has.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs) {
  constexpr Elements types{1, 5, 4, 3, 2};  // the elements' numbers in the table of herbs
  Elements put{};
  for (const auto& [id, count] : herbs) {
    const Inventory* item = tables.inventory.Find(id);
    const YaoCaiData* herb =
        item && !item->values.empty() ? tables.yaocaidata.Find(item->values[0]) : nullptr;
    for (size_t i = 0; herb && i < put.size(); ++i)
      if (types[i] == herb->type) put[i] += herb->animaaMin * count;
  }
  return AfterReaction(put);
}
