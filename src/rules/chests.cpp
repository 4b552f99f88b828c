#include "rules/chests.h"

#include "config/vip.h"
#include "rules/recharge.h"
#include "rules/years.h"

// The player can claim a chest when a certain number is high enough, such as his level. Returns
// this number, or nothing for chests that depend on something else.
std::optional<int32_t> ProgressFor(const GetTreasure& chest, const HowFar& player) {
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
    case JingJieTreasure: {  // for years or for realms, which only the ids of the chests tell apart
      const bool isForYears = 8000 <= chest.id && chest.id <= 8999;
      return isForYears ? YearsOfCultivation(player.age) : player.realm;
    }
    case MaxMapTreasure: {
      // Whoever has beaten the sixth map, for example, gets two chests. The table asks for the
      // number 6 at the one for the map's boss, but for 5 at the other.
      const bool isForBoss = 7001 <= chest.id && chest.id <= 7999;
      return MapsBehind(player.farthestMap) - (isForBoss ? 0 : 1);
    }
    case ShouChongEDu:
      // The table asks for the number 1 at the only chest of this type, which is for 6 yuan.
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
