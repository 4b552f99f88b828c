#include "config/calendar.h"

#include "config/columns.h"
#include "config/csvmanager.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "rules/days.h"

using namespace config;

namespace {

constexpr int fixedDates = 1, everyMonth = 2, always = 3;

int CurrentTime() {
  return Main::_instance ? Main::_instance->GetCurrentTime() : 0;
}

// Returns the panel that an activity opens. Tasks have other numbers for the same panels.
UITransformType ToActivityScreen(std::string_view cell) {
  using enum UITransformType;
  constexpr std::pair<int32_t, UITransformType> screens[] = {
      {101, HeDeng}, {102, YueGong}, {103, XinKe},   {104, TianGou}, {105, RenWu},
      {106, LiBao},  {107, GouNian}, {108, HongBao}, {112, MoBai}};
  const int32_t wanted = Int(cell);
  for (const auto& [number, screen] : screens)
    if (number == wanted) return screen;
  return None;
}

void ReadAnswers(DengMiData& row, const Cells& cells) {
  row.answer = {std::string(cells["answer1"]), std::string(cells["answer2"]),
                std::string(cells["answer3"]), std::string(cells["answer4"])};
}

// Returns the period in which an activity is open. If it is open every month and this month's
// period is over, returns the next one. An activity that is always open has no start and no end.
HuoDongStarEndData WindowAt(const HuoDongData& data, int now) {
  HuoDongStarEndData window;
  window.newTime = DateTime::InChina(now);
  if (data.bOpen == everyMonth) {  // startTime and endTime are days of the month
    int year = window.newTime.year, month = window.newTime.month;
    const bool isOver =
        std::pair(window.newTime.day, window.newTime.hour) >= std::pair(data.endTime, dawn);
    if (isOver) ++month;
    if (month > 12) {
      month = 1;
      ++year;
    }
    window.startTime = {year, month, data.startTime, dawn};
    window.endTime = {year, month, data.endTime, dawn};
  }
  if (data.bOpen == fixedDates) {  // startTime and endTime are Unix times
    window.startTime = DateTime::InChina(data.startTime);
    window.endTime = DateTime::InChina(data.endTime);
  }
  return window;
}

}  // namespace

Period::Period(int activityID) {
  if (const HuoDongData* row = CsvManager::_instance->huodongdata.Find(activityID))
    *this = Period(*row);
}

Period::Period(const HuoDongData& activity) : Period(activity, CurrentTime()) {}

// Finds out when an activity takes place, and whether it is open at this time.
Period::Period(const HuoDongData& activity, int unixTime) {
  const HuoDongStarEndData window = WindowAt(activity, unixTime);
  now = window.newTime;  // unixTime as a date
  start = window.startTime;
  end = window.endTime;
  hasEnd = activity.bOpen == fixedDates || activity.bOpen == everyMonth;
  state = State::Before;  // also if it never takes place, so players read that it hasn't begun
  if (activity.bOpen == always) state = State::Open;
  if (hasEnd && now >= start) state = now > end ? State::Over : State::Open;
}

std::string Period::Days(std::string_view between) const {
  return hasEnd ? start.DayText() + std::string(between) + end.DayText() : "永久开放";
}

std::string Period::Hours() const {
  return hasEnd ? start.DayText() + "06:00:00-" + end.DayText() + "05:59:59" : "永久开放";
}

int ToolManager::GetHuoDongStartEndStateIndex(int id) {
  return static_cast<int>(Period(id).state) - 1;
}

// Returns when an activity is open, also as year, month and day. Only a test uses this function.
HuoDongStarEndData ToolManager::GetAcutivityTime(const HuoDongData& data) {
  HuoDongStarEndData window = WindowAt(data, CurrentTime());
  window.startYear = window.startTime.year;
  window.startMonth = window.startTime.month;
  window.startDay = window.startTime.day;
  window.endtYear = window.endTime.year;
  window.endMonth = window.endTime.month;
  window.endDay = window.endTime.day;
  return window;
}

ROWS(HuoDongData, id, COLS(id), COL_AS(IsOne, bShow), COLS(name, startTime, endTime, bOpen),
     COL_AS(ToActivityScreen, type, "uiTransformType"), COL_AS(Lines, desc), COLS(strParams));

ROWS(ZhanLingData, id,
     COLS(id, startTime, endTime, rewardShopID01, rewardShopID02, taskIDs01, taskIDs02));

ROWS(HuaDengData, id, COLS(id, name, stages, emptys));

ROWS(DengMiData, id, COLS(id, quality, title, items, nums), THEN(ReadAnswers));
