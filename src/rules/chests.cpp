#include "rules/chests.h"

#include "config/vip.h"
#include "rules/recharge.h"
#include "rules/years.h"

std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player) {
  const auto isBetween = [&](int first, int last) { return first <= chest.id && chest.id <= last; };
  constexpr int32_t smallestRecharge = 60;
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
      return isBetween(8000, 8999) ? YearsOfCultivation(player.age) : player.realm;
    case MaxMapTreasure:
      // The chests 7001 to 7999 count all maps that the player has behind him. The other chests of
      // this type count one map less.
      return MapsBehind(player.farthestMap) - !isBetween(7001, 7999);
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
