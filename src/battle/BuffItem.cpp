#include "battle/BuffItem.h"

#include <algorithm>

#include "config/csvmanager.h"

namespace {

// Adds the first number of `more` to the first of `numbers`, the second to the second, and so on.
void AddEach(std::vector<int32_t>& numbers, const std::vector<int32_t>& more) {
  for (size_t i = 0; i < std::min(numbers.size(), more.size()); i++) numbers[i] += more[i];
}

}  // namespace

BuffParam::BuffParam(const Buff& buff)
    : times(buff.times),
      iParam(buff.iParam),
      buffParam1(buff.buffParam1),
      buffParam2(buff.buffParam2),
      buffParam3(buff.buffParam3),
      buffParam4(buff.buffParam4),
      intArrayParam1(buff.intArrayParam1),
      intArrayParam2(buff.intArrayParam2),
      intArrayParam3(buff.intArrayParam3),
      intArrayParam4(buff.intArrayParam4) {}

// A buff is an effect on a fighter that lasts some turns. A taunt (chaofeng) forces him to attack
// `chaofengTarget`.
BuffItem::BuffItem(const Buff& buff, int32_t index, CombatCharacter* chaofengTarget)
    : index(index),
      buff(&buff),
      times(buff.times),
      chaofengTarget(chaofengTarget),
      buffParam(buff) {
  if (buff.buttType == BuffType::MianYi) leftMianyiTimes = buff.iParam;  // hits that it stops
}

BuffItem::BuffItem(const GameServerMessage::BuffUpdateInfo& info)
    : BuffItem(CsvManager::_instance->buffData[info.id], info.index, nullptr) {}

// Strengthens this buff by the numbers of another one. This also restarts it, so that all its turns
// are left again.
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
