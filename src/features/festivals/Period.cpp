/*
 * Works out when an activity runs and whether it is open now, for the calendar and for texts.
 */
#include "features/festivals/Period.h"

#include "config/taskrows.h"
#include "core/ToolManager.h"
#include "ui/screen.h"

Period::Period(const HuoDongData& activity) {
  constexpr int fixedDates = 1, everyMonth = 2;
  // Other kinds have no window, so the members keep their defaults.
  if (activity.bOpen != fixedDates && activity.bOpen != everyMonth) return;
  const HuoDongStarEndData window = ToolManager::GetAcutivityTime(activity);
  start = window.startTime;
  end = window.endTime;
  // Both limits are exclusive: exactly at `start` is still Before, exactly at `end` already Over.
  state = window.newTime <= start ? State::Before
          : window.newTime < end  ? State::Open
                                  : State::Over;
}

std::string FairPeriod(int activityID) {
  const HuoDongData* activity = Tables().huodongdata.Find(activityID);
  if (!activity) return "";
  const Period period(*activity);
  return "1：活动时间：" + period.start.DayText() + "到" + period.end.DayText();
}
