#include "features/contests/week.h"

#include "core/Main.h"
#include "engine/Preferences.h"
#include "features/bosses/attack.h"
#include "rules/contest.h"
#include "ui/screen.h"

namespace {

// The contest and the player's group are saved as one number: 273 for group 3 of contest 27.
constexpr int perEdition = 10;

// Two keys alternate, so that last week's list is kept.
std::string KeptList(int edition) {
  return fmt::format("contest list of {}, {}", Player().actorID, edition % 2);
}

}  // namespace

ContestWeek ThisContestWeek() {
  return ContestWeek(Main::_instance->GetGameServerTime());
}

std::string DayOfContest(int minute) {
  constexpr const char* days[] = {"周一", "周二", "周三", "周四", "周五", "周六", "周日"};
  return days[(minute + ContestWeek::dawn) / ContestWeek::day % 7];
}

int HourOfContest(int minute) {
  return (minute + ContestWeek::dawn) % ContestWeek::day / ContestWeek::hour;
}

int ContestList() {
  return ContestListOf(MainLevel());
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
