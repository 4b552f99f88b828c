#include "battle/BuffItem.h"

#include <algorithm>

#include "config/csvmanager.h"

namespace {

void AddEach(std::vector<int32_t>& numbers, const std::vector<int32_t>& more) {
  for (size_t i = 0; i < std::min(numbers.size(), more.size()); i++) numbers[i] += more[i];
}

}  // namespace

// Begins a buff from its row in the table. `buffParam` is a copy of the row's numbers, because some
// skills raise them later. A taunt (chaofeng) forces its bearer to attack `chaofengTarget`.
BuffItem::BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget)
    : index(index),
      buff(&buff),
      times(buff.times),
      chaofengTarget(chaofengTarget),
      buffParam(buff.times, buff.iParam, buff.buffParam1, buff.buffParam2, buff.buffParam3,
                buff.buffParam4, buff.intArrayParam1, buff.intArrayParam2, buff.intArrayParam3,
                buff.intArrayParam4) {
  if (buff.buttType == BuffType::MianYi) leftMianyiTimes = buff.iParam;  // hits that it stops
}

BuffItem::BuffItem(const GameServerMessage::BuffUpdateInfo& info)
    : BuffItem(CsvManager::_instance->buffData[info.id], info.index, nullptr) {}

// Adds the numbers of another buff to this one, and restarts it, so that all its turns are left.
void BuffItem::AddXZBuff(const Buff& more) {
  if (!IsPermanent()) buffParam.times += more.times;
  buffParam.iParam += more.iParam;
  buffParam.buffParam1 += more.buffParam1;
  buffParam.buffParam2 += more.buffParam2;
  buffParam.buffParam3 += more.buffParam3;
  buffParam.buffParam4 += more.buffParam4;
  AddEach(buffParam.intArrayParam1, more.intArrayParam1);
  AddEach(buffParam.intArrayParam2, more.intArrayParam2);
  AddEach(buffParam.intArrayParam3, more.intArrayParam3);
  AddEach(buffParam.intArrayParam4, more.intArrayParam4);
  times = buffParam.times;
}

void BuffItem::ChangeTimes(int num) {
  if (!IsPermanent()) times = std::max(0, times - num);
}

GameServerMessage::BuffUpdateInfo BuffItem::Change(
    GameServerMessage::CmdPackageUpdateType type) const {
  return {.index = index, .id = buff->id, .cmdType = type};
}
