// The activities of the game's calendar.

#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "core/Main.h"
#include "core/ToolManager.h"

namespace {

constexpr int fixedDates = 1, everyMonth = 2, always = 3, dawn = 6;

}  // namespace

int ToolManager::GetHuoDongStartEndStateIndex(int id) {
  const HuoDongData* row = CsvManager::_instance->huodongdata.Find(id);
  if (row && row->bOpen == always) return 0;
  if (!row || row->bOpen != fixedDates) return -1;
  const int now = Main::_instance->GetCurrentTime();
  return now < row->startTime ? -1 : now > row->endTime ? 1 : 0;
}

HuoDongStarEndData ToolManager::GetAcutivityTime(const HuoDongData& data) {
  HuoDongStarEndData window;
  window.newTime = DateTime::InChina(Main::_instance->GetCurrentTime());
  int year = window.newTime.year, month = window.newTime.month;
  if (window.newTime.day > data.endTime && ++month > 12) {
    month = 1;
    ++year;
  }
  window.startYear = window.endtYear = year;
  window.startMonth = window.endMonth = month;
  window.startDay = data.startTime;
  window.endDay = data.endTime;
  if (data.bOpen == everyMonth) {
    window.startTime = {year, month, data.startTime, dawn};
    window.endTime = {year, month, data.endTime, dawn};
  }
  if (data.bOpen == fixedDates) {
    window.startTime = DateTime::InChina(data.startTime);
    window.endTime = DateTime::InChina(data.endTime);
  }
  return window;
}
