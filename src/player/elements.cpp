#include "player/elements.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"

// The elements form a cycle: metal, water, wood, fire, earth. In a mixture, each one adds to the
// next, which at most doubles, and destroys the one after that. So 20 metal, 10 water and 10 wood
// become 20 metal, 20 water and 10 wood: metal destroys all the wood, but water brings 10 again.
static Elements AfterReaction(const Elements& put) {
  Elements left{};
  for (size_t i = 0; i < put.size(); ++i) {
    const int helper = put[(i + 4) % put.size()], enemy = put[(i + 3) % put.size()];
    const int spared = std::max(put[i] - enemy, 0), added = std::min(put[i], helper);
    left[i] = spared + added;
  }
  // The game has one exception: with more earth than water, metal adds no water, so none is left.
  constexpr size_t water = 1, earth = 4;
  if (put[earth] > put[water]) left[water] = 0;
  return left;
}

// Returns how much of each element a mixture of herbs contains. `herbs` has pairs of id and count.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs) {
  constexpr Elements types{1, 5, 4, 3, 2};  // metal, water, wood, fire, earth in the herbs' table
  Elements put{};
  for (const auto& [id, count] : herbs) {
    const Inventory* item = tables.inventory.Find(id);
    const YaoCaiData* herb =
        item && !item->values.empty() ? tables.yaocaidata.Find(item->values[0]) : nullptr;
    if (!herb) continue;
    const int amount = herb->animaaMin * count;  // despite its name, animaaMin is what one herb has
    for (size_t i = 0; i < put.size(); ++i)
      if (types[i] == herb->type) put[i] += amount;
  }
  return AfterReaction(put);
}
