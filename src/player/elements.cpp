#include "player/elements.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"

// The elements form a cycle: metal, water, wood, fire, earth. One after the other, each strengthens
// the next element, and weakens or destroys the one after that. Its power is the amount in `put`.
// Returns what is left: 20 metal, 10 water and 10 wood become 20 metal, 20 water and 10 wood.
static Elements AfterReaction(const Elements& put) {
  Elements left = put;
  for (size_t element = 0; element < put.size(); ++element) {
    const size_t next = (element + 1) % put.size(), afterNext = (element + 2) % put.size();
    left[next] += std::min(put[element], put[next]);
    const bool isDestroyed = put[element] > put[afterNext];
    left[afterNext] = isDestroyed ? 0 : left[afterNext] - put[element];
  }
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
