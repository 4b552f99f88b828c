#include "rules/chests.h"

#include "config/vip.h"
#include "rules/recharge.h"
#include "rules/years.h"

// The player can claim a chest when a certain number is high enough, such as his level. Returns
// this number, or nothing for chests that depend on something else.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player) {
  const auto isBetween = [&](int first, int last) { return first <= chest.id && chest.id <= last; };
  constexpr int32_t smallestRecharge = 6 * stonesPerYuan;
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
    case JingJieTreasure: {
      const bool isForYears = isBetween(8000, 8999);  // chests such as 修真10年
      return isForYears ? YearsOfCultivation(player.age) : player.realm;
    }
    case MaxMapTreasure: {
      // The chests for beating a map's boss count all maps. The others leave out the first one.
      const bool isForBoss = isBetween(7001, 7999);
      return MapsBehind(player.farthestMap) - (isForBoss ? 0 : 1);
    }
    case ShouChongEDu:
      return player.recharged / smallestRecharge;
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
