#include "rules/chests.h"

#include "config/vip.h"
#include "rules/recharge.h"
#include "rules/years.h"

namespace {

// Returns whether a chest of the type MaxMapTreasure is for beating a map's boss. All others of
// this type are for passing a map.
bool IsForBoss(int32_t chest) {
  return 7001 <= chest && chest <= 7999;
}

// Returns whether a chest of the type JingJieTreasure is for years of cultivation. All others of
// this type are for realms.
bool IsForYears(int32_t chest) {
  return 8000 <= chest && chest <= 8999;
}

}  // namespace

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
    case JingJieTreasure:
      return IsForYears(chest.id) ? YearsOfCultivation(player.age) : player.realm;
    case MaxMapTreasure:
      // The table counts the maps from 1 at the chests for bosses, but from 0 at the others.
      return MapsBehind(player.farthestMap) - (IsForBoss(chest.id) ? 0 : 1);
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
