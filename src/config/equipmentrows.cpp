/*
 * Describes tables for equipment and related values, and supplies the conversions that plain
 * columns lack.
 */
#include "config/equipmentrows.h"

#include "config/columns.h"

using namespace config;

// Reads a number without rounding it: 1.25 becomes 125 with the scale 100.
ExactDecimal ToExactDecimal(std::string_view cell) {
  // This check must come first. Without it, 1.2.3 would lose its points below and pass as 123.
  Decimal(cell);  // throws if the cell isn't a number
  std::string digits;
  ExactDecimal value;
  for (bool isFraction = false; char c : cell) {
    if (c == '.')
      isFraction = true;
    else if (c != ' ')
      digits += c;
    // Trailing zeros count too: 1.50 gives 150 with the scale 100.
    if (isFraction && c >= '0' && c <= '9') value.scale *= 10;
  }
  value.number = Long(digits);
  return value;
}

namespace {

int64_t Truncated(std::string_view cell) {
  double number = Decimal(cell);
  // An int64_t ends near 9.22e18, and converting a larger double is undefined. Smaller numbers
  // lose their fraction: 12.9 becomes 12, and -12.9 becomes -12.
  if (std::abs(number) >= 9.2e18) throw BadTable("the number is too large");
  return int64_t(number);
}

// COL_AS passes nothing but the cell, so this wrapper supplies the fallback.
EquipType ToSlot(std::string_view cell) {
  return ToEquipType(cell, EquipType::None);
}

}  // namespace

ROWS(EquipSuitData, suitID, COLS(suitID, name, quality, inventoryIDs, needNum, skillIDs));
ROWS(LingPoEquipTypeData, equipType, COL_AS(ToSlot, equipType),
     COLS(desc, yangStartSuitID, yinStartSuitID, yangStartSuitID02, yinStartSuitID02));
ROWS(ProPoolData, id, COLS(id, skillIDs, weight));
ROWS(UpGradeData, level, COLS(level), COL_AS(Truncated, upExp), COLS(atk, crdt, hpMax, magicMax));
ROWS(PowerData, id, COLS(id, name), COL_AS(ToExactDecimal, powerValue), COLS(unit));
