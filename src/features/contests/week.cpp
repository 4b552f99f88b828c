#include "features/contests/week.h"

#include <algorithm>

#include "core/Main.h"
#include "engine/Preferences.h"
#include "features/bosses/attack.h"
#include "ui/screen.h"

namespace {

constexpr int hour = 3600, day = 24 * hour, chinaTime = 8 * hour;
constexpr int perEdition = 10;  // what is kept is the edition with the list as its last digit

// Those of two editions are kept, since their page shows the last one too.
std::string KeptList(int edition) {
  return fmt::format("contest list of {}, {}", Player().actorID, edition % 2);
}

}  // namespace

ContestWeek::ContestWeek(const DateTime& now) {
  constexpr int64_t firstMonday = 4 * day + 6 * hour, week = 7 * day;
  const int64_t since = now.Seconds() - firstMonday;
  begin = since / week * week + firstMonday;
  hours = static_cast<int>((now.Seconds() - begin) / hour);
}

ContestWeek ContestWeek::Now() {
  return ContestWeek(Main::_instance->GetGameServerTimeDateTime());
}

int ContestWeek::SecondsAt(int hoursLater) const {
  return static_cast<int>(begin + int64_t{hoursLater} * hour - chinaTime);
}

int ContestList() {
  constexpr int first = 45, below = 165, perList = 30;
  const int level = MainLevel();
  return level >= first && level < below ? (level - first) / perList + 1 : 0;
}

std::string ContestListName(int list) {
  constexpr const char* names[] = {"黄榜", "玄榜", "地榜", "天榜"};
  return list >= 1 && list <= 4 ? names[list - 1] : "";
}

void KeepContestList(int list) {
  const int edition = Player().LeiTaiFall;
  Preferences::Set(KeptList(edition), edition * perEdition + list);
}

int ContestListIn(int edition) {
  const int kept = Preferences::Get(KeptList(edition), 0);
  return kept % perEdition && kept / perEdition == edition ? kept % perEdition : ContestList();
}
