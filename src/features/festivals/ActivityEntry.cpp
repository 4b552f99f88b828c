#include "config/calendar.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "features/bosses/QiyuPanel.h"
#include "features/festivals/festivals.h"
#include "features/mainscreen/HomePanel.h"
#include "features/welfare/LibaoPanel.h"
#include "rules/sharedbosses.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

constexpr int fixedDates = 1, everyMonth = 2, always = 3;

// A row in the calendar of activities. The names of activities that aren't open now are dark.
class ActivityItemUI final : public Component {
 public:
  void SetInfo(const HuoDongData& data, bool isChosen) {
    text.SetText(Period(data).IsOpen() ? data.name
                                       : TextManager::SetColor(data.name, ColorMySelf::Dark));
    emblem.SetPicture("deed " + data.name);
    chosen.SetActive(isChosen);
  }

 private:
  Image chosen{this, "chosen"};
  Image emblem{this, "emblem"};
  Label text{this, "Text"};
};

// The calendar of activities, with a button that opens the chosen one.
class ActivityEntry final : public SinglePanel<ActivityEntry> {
 public:
  void Show() override {
    data = nullptr;
    SinglePanel::Show();
    listItem.ScrollToTop();
  }
  void UpdateShow() override;

 private:
  void Choose(int index) {
    data = listdata.at(static_cast<size_t>(index));
    UpdateShow();
  }
  void OnToBtnClick();
  static void OpenPageOf(UITransformType activity);
  std::string WhyClosed() const;

  Rows<ActivityItemUI> listItem{this, "list", &ActivityEntry::Choose};
  Label nameText{this, "nameText"};
  Label timeText{this, "timeText"};
  Label desc{this, "info/descScrollView/Viewport/desc"};
  Image view{this, "info/view"};
  Button toBtn{this, "Button", &ActivityEntry::OnToBtnClick, "前往", &ActivityEntry::WhyClosed};
  Button closeBtn{this, "Bg/closeBtn", [this] { Hide(); }};

  std::vector<const HuoDongData*> listdata;
  const HuoDongData* data = nullptr;
};

enum Group { Running, Monthly, Coming, WithoutDates, Ended };  // in the order of the calendar

Group GroupOf(const HuoDongData& activity) {
  const int now = Main::_instance ? Main::_instance->GetCurrentTime() : 0;
  if (activity.bOpen == everyMonth) return Monthly;
  if (now < activity.startTime) return Coming;
  if (now <= activity.endTime) return Running;
  return activity.bOpen == fixedDates ? Ended : WithoutDates;  // those are always open
}

// Returns the activities in the order of the calendar, without those that have ended.
std::vector<const HuoDongData*> SortedActivities() {
  std::vector<const HuoDongData*> activities;
  for (const auto [id, row] : Tables().huodongdata)
    if (row->bShow && GroupOf(*row) != Ended) activities.push_back(row);
  std::ranges::stable_sort(activities, {}, [](const HuoDongData* activity) {
    const Group group = GroupOf(*activity);
    // Monthly activities stay in the order of the table.
    return std::pair(group, group == Monthly ? 0 : activity->startTime);
  });
  return activities;
}

std::string TimeOf(const DateTime& time) {
  return time.DayText() + fmt::format("{}时{}分{}秒", time.hour, time.minute, time.second);
}

std::string TimesOf(const HuoDongData& row) {
  const Period period(row);
  if (row.bOpen == fixedDates)
    return "活动开始时间:" + TimeOf(period.start) + "\n活动结束时间:" + TimeOf(period.end);
  if (row.bOpen == everyMonth)  // from 6 o'clock, when the game's day begins
    return "活动开启时间：" + period.start.DayText() + "6时0分0秒-" + period.end.DayText() +
           "5时59分59秒";
  return row.bOpen == always ? "活动开始时间:永久开放" : "";
}

// Shows the calendar of activities, and describes the chosen one.
void ActivityEntry::UpdateShow() {
  listdata = SortedActivities();
  toBtn.SetActive(!listdata.empty());
  const bool isChosenListed = std::ranges::count(listdata, data) > 0;
  if (!isChosenListed && !listdata.empty()) data = listdata[0];
  listItem.Fill(listdata, [this](ActivityItemUI& item, const HuoDongData* row) {
    item.SetInfo(*row, row == data);
  });
  if (!data) return;
  nameText.SetText(data->name);
  timeText.SetText(TimesOf(*data));
  desc.SetText(data->desc);
  view.SetPicture("event " + data->name);
}

// The player can open these pages even when the activity isn't running.
bool IsAlwaysOpen(const HuoDongData& row) {
  using enum UITransformType;
  return row.type == YueGong || row.type == XinKe || row.type == GouNian;
}

std::string ActivityEntry::WhyClosed() const {
  if (!data || IsAlwaysOpen(*data) || Period(*data).IsOpen()) return "";
  return data->bOpen == everyMonth ? fmt::format("每月{}日开启活动", data->startTime)
                                   : "活动未开启";
}

// Opens the page on which the player takes part in the chosen activity, and closes the calendar.
// For HeDeng and TianGou, both happen only when the server has sent what their pages show.
void ActivityEntry::OnToBtnClick() {
  if (!data) return;
  using enum UITransformType;
  if (data->type == HeDeng) {
    const auto openRiver = [this] {
      Hide();
      PagesAbove::Open("HeDengPanel");
    };
    Model().CTosGetHeDengJiYuList().ShowWait().Then({this, openRiver});
  } else if (data->type == TianGou) {
    // STocActorWorldBossData opens this boss's page. The id of his first stage stands for all.
    Model().CTosActorWorldBossData({firstDog}).ShowWait().Then({this, &ActivityEntry::Hide});
  } else {
    OpenPageOf(data->type);
    Hide();
  }
}

void ActivityEntry::OpenPageOf(UITransformType activity) {
  using enum UITransformType;
  const auto openEncounter = [](void (QiyuPanel::*page)()) {
    PagesAbove::Open("QiyuPanel");
    (QiyuPanel::Instance().*page)();
  };
  const auto openGift = [](const char* page) {
    HomePanel::Instance().OnLibaoBtnClick();
    LibaoPanel::Instance().Open(page);
  };
  if (activity == YueGong) openEncounter(&QiyuPanel::YueGongKuiZeng);
  if (activity == XinKe) openEncounter(&QiyuPanel::OpenDaTi);
  if (activity == GouNian) openEncounter(&QiyuPanel::OpenGouNian);
  if (activity == MoBai) PagesAbove::Open("QiyuPanel");
  if (activity == LiBao) openGift("HuoDongZhuanXiangPanel");
  if (activity == RenWu) openGift("GuoQinHuoDongPanel");
  if (activity == HongBao) PagesAbove::Open("TianZunHongBaoPanel");
}

}  // namespace

void RegisterCalendar() {
  MyLauncher::Add<ActivityEntry>("HuoDongPanel", "活动");
}
