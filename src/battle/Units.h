/*
 * Holds plain pointers in a fixed array without owning the fighters; only the first count entries
 * are meaningful, and every access stays within them.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>

class CombatCharacter;

// A list of up to six fighters.
class Units {
 public:
  Units() = default;
  Units(CombatCharacter* unit) { Add(unit); }  // empty for nullptr
  // Ignores nullptr and a seventh fighter silently, but keeps duplicates.
  void Add(CombatCharacter* unit) {
    if (unit && count < units.size()) units[count++] = unit;
  }
  // Takes out every duplicate too, and the others keep their order.
  void Remove(const CombatCharacter* unit) {
    count = size_t(std::remove(begin(), end(), unit) - begin());
  }
  void Clear() { count = 0; }
  // Only shrinks: of 4 fighters, Resize(2) keeps the first 2, and Resize(6) keeps all 4.
  void Resize(size_t size) { count = std::min(count, size); }

  size_t Size() const { return count; }
  bool IsEmpty() const { return count == 0; }
  CombatCharacter* operator[](size_t index) const { return index < count ? units[index] : nullptr; }
  CombatCharacter** begin() { return units.data(); }
  CombatCharacter** end() { return units.data() + count; }
  CombatCharacter* const* begin() const { return units.data(); }
  CombatCharacter* const* end() const { return units.data() + count; }

 private:
  // Not initialized, so entries from count on must not be read.
  std::array<CombatCharacter*, 6> units;
  size_t count = 0;
};
