#include "rules/chests.h"

#include "config/vip.h"
#include "rules/recharge.h"
#include "rules/years.h"

// The player can claim a chest when a certain number is high enough, such as his level. Returns
// this number, or nothing for chests that depend on something else.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player) {
  // The ids of chests for the years of cultivation, and of those for beating a map's boss.
  const bool isForYears = 8000 <= chest.id && chest.id <= 8999;
  const bool isForBoss = 7001 <= chest.id && chest.id <= 7999;
  switch (chest.getTreaSureType) {
    using enum GetTreasureType;
    case LevelTreasure:
    case ShituTreasure:
      return player.level;
    case LoginTreasure:
      return player.loginDays;
    case LeiJiZanzhuTreasure:
      return player.recharged / stonesPerYuan;
    case MeiriChongzhi:
      return player.rechargedToday / stonesPerYuan;
    case JingJieTreasure:
      return isForYears ? YearsOfCultivation(player.age) : player.realm;
    case MaxMapTreasure:
      // The chests for bosses count all maps. The others leave out the first one.
      return MapsBehind(player.farthestMap) - (isForBoss ? 0 : 1);
    case ShouChongEDu:
      // The chest for topping up 6 yuan has the value 1 in the table, so 6 yuan count as 1.
      return player.recharged / (6 * stonesPerYuan);
    case PIXiuMianFeiReward:
    case PiXiuFuFeiReward:
      return player.passLevel;
    default:
      return {};
  }
}

int32_t YearsOfCultivation(int64_t age) {
  return int32_t(age / secondsPerYear);
}

int32_t MapsBehind(int32_t farthestMap) {
  constexpr int32_t firstMap = 1001;
  return farthestMap - firstMap;
}
