/*
 * Reads numbers from the table of game parameters and derives a daily limit message and a
 * percentage from them.
 */
#include "player/gameparam.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "config/csvmanager.h"
#include "config/interface.h"

int GameParamNumber(int id) {
  const GameParam* row = CsvManager::_instance->gameparam.Find(id);
  int number = 0;
  // On text that isn't a number, from_chars leaves `number` at 0.
  if (row) std::from_chars(row->param1.data(), row->param1.data() + row->param1.size(), number);
  return number;
}

std::string TooManyToday(std::string_view what, int limitID, int done, int more) {
  const int left = GameParamNumber(limitID) - done;
  return more > left ? fmt::format("今日{}剩余{}次", what, left) : "";
}

int ThunderResistance(int failures) {
  constexpr int factor = 6;
  // Ten failures give exactly 50, whatever the parameter is.
  return failures < 1 ? 0 : std::min(50 + GameParamNumber(factor) * (failures - 10) / 100, 90);
}
