#include "player/gameparam.h"

#include <charconv>

#include "config/csvmanager.h"
#include "config/interface.h"

int GameParamNumber(int id) {
  const GameParam* row = CsvManager::_instance->gameparam.Find(id);
  int number = 0;
  if (row) std::from_chars(row->param1.data(), row->param1.data() + row->param1.size(), number);
  return number;
}
