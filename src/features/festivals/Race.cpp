// The race of the golden bulls, on which players bet tickets of the temple fair.

#include <fmt/format.h>

#include <numeric>

#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/words.h"
#include "features/festivals/fair.h"
#include "features/festivals/festivals.h"
#include "net/Answers.h"
#include "net/IfDone.h"
#include "protocol/kinds.h"
#include "protocol/treasure.h"
#include "rules/RaceHours.h"
#include "theme/Festivals.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using BullRace::bulls, BullRace::segments;

constexpr PropCouple JinNiuSaiPaoState{BullRace::pair};

// Returns the bull on which the player has bet today, 0 before he bets, or `raced` after the race.
int BetToday() {
  return Player().ValueOf(JinNiuSaiPaoState);
}
bool HasRacedToday() {
  return BetToday() >= BullRace::raced;
}

RaceHours RaceClock() {
  return RaceHours(DateTime::InChina(Main::_instance->GetCurrentTime()));
}

std::string CountdownLine() {
  const int left = RaceClock().ToNext();
  return fmt::format("开始倒计时：{:02}时{:02}分{:02}秒", left / 3600, left / 60 % 60, left % 60);
}

constexpr float sumY = 590;  // the length of a segment
constexpr float raceLength = sumY * segments, startLine = -2955;

struct JinNiuData {
  std::vector<float> speeds;  // in spite of its name, the seconds that each segment takes

  float FinishTime() const { return std::accumulate(speeds.begin(), speeds.end(), 0.0f); }
  // Returns how far the bull is after so many seconds.
  float DistanceAt(float seconds) const {
    float distance = 0;
    for (const float secondsOfSegment : speeds) {
      if (seconds < secondsOfSegment) return distance + sumY * seconds / secondsOfSegment;
      seconds -= secondsOfSegment;
      distance += sumY;
    }
    return distance;
  }
};

// One of the bulls in the race. Players bet on them.
class JinNiuItemUI final : public Component {
 public:
  void SetInfo(int number, JinNiuData times) {
    index = number;
    data = std::move(times);
  }
  const JinNiuData& Data() const { return data; }

  void PlaceAt(float distance) {
    constexpr float stride = 46;  // the distance after which the bull's picture changes
    Object().SetPosition({startLine + distance, Object().GetPlacement().position.y});
    const int picture = static_cast<int>(distance / stride) % picturesPerLeap;
    niu.SetPicture(fmt::format("bull {} {}", index, picture));
  }

 private:
  Image shader{this, "shader"};
  Image niu{this, "niu"};

  int index = 1;
  JinNiuData data;
};

// The page on which the player watches the race.
class JinNiuSaiPaoFuBen final : public BaseUI, public CatchesUp {
  void OnCreate() override;
  // After a reconnect, requests the race if the message about its start was lost.
  void CatchUp() override {
    if (RaceClock().IsOn() && !isMove) Model().CTosMiaoHuiOP(WatchRace, {0});
  }
  void OnShow(Any justStarted, Any, Args) override;
  void OnUpdateShow(Any, Args) override { UpdateTime(); }
  // Requests the race when it starts. The server sends it unasked only to players with a bet.
  void OnSecond() override {
    UpdateTime();
    if (std::exchange(hasBegunByClock, RaceClock().HasBegun()) || !hasBegunByClock) return;
    Model().CTosMiaoHuiOP(WatchRace, {0});
  }
  void OnFrame(float seconds) override {
    if (!isMove) return;
    raceTime += seconds;
    if (raceTime >= winnerTime) return EndMoveGo();
    ShowAt(raceTime);
  }

  bool LoadTimes();
  float FinishTimeOf(int bull) const { return listGo[bull]->Data().FinishTime(); }
  int FindWinner() const {
    int winner = 1;
    for (int number = 2; number <= bulls; ++number)
      if (FinishTimeOf(number) < FinishTimeOf(winner)) winner = number;
    return winner;
  }
  float SecondsIntoRace() const;
  void ShowAt(float time);
  void EndMoveGo() {
    isMove = false;
    ShowAt(winnerTime);
    MessageManger::Show(fmt::format("恭喜金牛{}号获得胜利", rewardID));
    MessageManger::Show("奖励稍后发放");
  }
  void UpdateTime();
  void OnCanyuBtnClick() {
    if (RaceClock().IsOn())
      Model().CTosMiaoHuiOP(ListBackers, {0}).ShowWait();
    else
      MyLauncher::BaseCreatorShow("JinNiuSaiPaoPanel");
  }
  void OnButton_ChongBoClick() {
    if (isMove || !hasRace) return;
    isMove = true;
    raceTime = 0;
    ShowAt(0);
  }

  Group content{this, "Scroll View/Viewport/Content"};
  Many<Nested<JinNiuItemUI>> listGo{this, "Scroll View/Viewport/Content/niu1", bulls};
  Many<Bar> progress{this, "progress/bar1", bulls};
  Label textStartTime{this, "#TextStartTime"};
  Label rules{this, "rules"};
  Image hint{this, "hint"};
  Button canyuBtn{this, "GameObject/#canyuBtn", &JinNiuSaiPaoFuBen::OnCanyuBtnClick, "报名"};
  Button chongboBtn{this, "chongboBtn", &JinNiuSaiPaoFuBen::OnButton_ChongBoClick, "重播"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  bool hasRace = false, isMove = false;
  bool hasBegunByClock = false;  // whether this hour's race has started by the client's clock
  int rewardID = 1;              // the bull that wins
  float raceTime = 0, winnerTime = 0;
};

// Golden bulls race several times a day, and players can bet on one. Tells them when.
void JinNiuSaiPaoFuBen::OnCreate() {
  UpdateOn({JinNiuSaiPaoState});
  std::vector<std::string> hours;
  for (const int hour : RaceHours::hours) hours.push_back(Numeral(hour));
  rules.SetText(
      "每日{}时{}刻开赛，整点截止报名。用一张庙会门票支持一头金牛，它若夺魁，奖品随信奉上。",
      fmt::join(hours, "、"), Numeral(RaceHours::preparation / RaceHours::quarter));
}

float JinNiuSaiPaoFuBen::SecondsIntoRace() const {
  // The server sends only whole seconds. Small differences are ignored, so that no bull jumps.
  constexpr float tolerance = 2;
  const auto sinceStart = static_cast<float>(std::max(RaceClock().SinceStart(), 0));
  const bool isInTime = isMove && std::abs(raceTime - sinceStart) <= tolerance;
  return isInTime ? raceTime : sinceStart;
}

// Shows the running race or, until the next one starts, where the bulls were when the last one was
// won. `justStarted` means that the server has just started a race. If the client's clock is late,
// the page then shows the race from its beginning.
void JinNiuSaiPaoFuBen::OnShow(Any justStarted, Any, Args) {
  if (HasRacedToday()) MessageManger::Show("今日已参与过金牛快跑比赛");  // he can still watch
  hasRace = LoadTimes();
  rewardID = FindWinner();
  winnerTime = FinishTimeOf(rewardID);
  raceTime = SecondsIntoRace();
  hasBegunByClock = RaceClock().HasBegun();
  const bool hasBegun = hasBegunByClock || Param<bool>(justStarted);
  isMove = hasRace && hasBegun && raceTime <= winnerTime;
  ShowAt(isMove ? raceTime : winnerTime);
  UpdateTime();
}

// Gives each bull its times from the server. If there are none yet, returns false.
bool JinNiuSaiPaoFuBen::LoadTimes() {
  const std::vector<float>& times = Player().jinNiuTime;
  const bool isKnown = std::ssize(times) >= bulls * segments;
  for (int number = 1; number <= bulls; ++number) {
    JinNiuData data;
    const int first = segments * (number - 1);
    if (isKnown) data.speeds.assign(times.begin() + first, times.begin() + first + segments);
    listGo[number]->SetInfo(number, std::move(data));
  }
  return isKnown;
}

// Shows where the bulls are after `time` seconds, with the leading one in the middle.
void JinNiuSaiPaoFuBen::ShowAt(float time) {
  constexpr float beginning = -284, end = -5917;  // the track's positions at the start and finish
  float lead = 0;
  for (int number = 1; number <= bulls; ++number) {
    const float distance = listGo[number]->Data().DistanceAt(time);
    listGo[number]->PlaceAt(distance);
    progress[number].Set(distance, raceLength);
    lead = std::max(lead, distance);
  }
  SceneObject& track = content;
  track.SetPosition({std::max(beginning - lead, end), track.GetPlacement().position.y});
  chongboBtn.SetActive(hasRace && !isMove);
}

// Says when the next race starts. In its hour (IsOn), the bulls get ready, then run (HasBegun).
void JinNiuSaiPaoFuBen::UpdateTime() {
  const RaceHours now = RaceClock();
  hint.SetActive(now.IsOn());
  canyuBtn.SetActive(!now.HasBegun());
  canyuBtn.SetText(now.IsOn() ? "参与玩家" : "报名");
  if (!now.IsOn()) return textStartTime.SetText(CountdownLine());
  if (now.HasBegun()) return textStartTime.SetText("比赛进行中");
  const int secondsToStart = -now.SinceStart(), minutesToStart = (secondsToStart + 59) / 60;
  textStartTime.SetText("选手准备中，{}分后开始比赛", minutesToStart);
}

// A bull in the list from which the player chooses.
class JinNiuChoiceUI final : public Component {
 public:
  void SetInfo(int number, bool isSelect) {
    icon.SetPicture(fmt::format("bull {} 1", number));
    ok.SetActive(isSelect);
  }

 private:
  Image icon{this, "icon"};
  Image ok{this, "ok"};
};

// The panel where the player bets on one of the bulls before the race.
class JinNiuSaiPaoPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({JinNiuSaiPaoState}); }
  void OnShow(Any, Any, Args) override {
    if (HasRacedToday()) {
      MessageManger::Show("您今日已参加过金牛赛跑");
      return Hide();
    }
    SetSelect(BetToday() == 0 ? 0 : BetToday() - 1);
  }
  void OnUpdateShow(Any, Args) override {
    textTimes.SetText("今日剩余次数：{}/1（报名需庙会门票x1）", BetToday() == 0 ? 1 : 0);
    UpdateTime();
  }
  void OnSecond() override { UpdateTime(); }
  void UpdateTime() { textStartTime.SetText(RaceClock().IsOn() ? "比赛进行中" : CountdownLine()); }
  // Chooses the bull in this row of the list. The rows count from 0, the bulls from 1.
  void SetSelect(int index) {
    lastIndex = index;
    const int numbers[bulls] = {1, 2, 3}, chosen = index + 1;
    listItems.Fill(numbers,
                   [=](JinNiuChoiceUI& row, int number) { row.SetInfo(number, number == chosen); });
    UpdateShow();
  }
  static std::string WhyNoEntry() {
    if (BetToday() != 0) return "您已参加过比赛";
    if (!HasTicket()) return "庙会门票不足";
    return RaceClock().IsOn() ? "比赛进行中，无法报名" : "";
  }

  Label textStartTime{this, "GameObject/huodongTimeText/#TextStartTime"};
  Label textTimes{this, "GameObject/huodongTimeText/#TextTimes"};
  Rows<JinNiuChoiceUI> listItems{this, "list", &JinNiuSaiPaoPanel::SetSelect};
  Button btnBaoMing{this, "GameObject/#BtnBaoMing",
                    [] { Model().CTosMiaoHuiOP(ListBackers, {0}).ShowWait(); }, "参与玩家"};
  Button btnTiJiao{this, "#BtnTiJiao",
                   [this] { Model().CTosMiaoHuiOP(BackBull, {lastIndex + 1}).ShowMask(); }, "报名",
                   WhyNoEntry};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int lastIndex = 0;
};

void OpenView(bool justStarted = false) {
  MyLauncher::BaseCreatorShow("JinNiuSaiPaoFuBen", justStarted);
}

void KeepTimes(const TocMiaoHuiOP& reply) {
  constexpr float tenths = 10;
  std::vector<float>& times = PlayerInfoForSocket::_instance->jinNiuTime;
  times.clear();
  for (const int32_t time : reply.results) times.push_back(static_cast<float>(time) / tenths);
}

// A race has started. Shows it or, if its page is closed, asks whether the player wants to watch.
void OnRaceStart(const TocMiaoHuiOP& reply) {
  KeepTimes(reply);
  // Doesn't open the race while the player explores a ruin, because the race would cover the ruin.
  if (Player().TilePlayerPosInfo.enterYiJiID) return;
  const bool isPageOpen = MyLauncher::isShow("JinNiuSaiPaoFuBen");
  // The question speaks of the player's bet, so without an open one he sees the race at once.
  const bool hasOpenBet = BetToday() > 0 && !HasRacedToday();
  if (isPageOpen || !hasOpenBet) return OpenView(/*justStarted=*/true);
  SureDialoguePanel::Show("金牛赛跑", "您报名的金牛赛跑已经开赛，是否前往观看?", "JinNiuSaiPao");
}

}  // namespace

void OpenRace() {
  Model().CTosMiaoHuiOP(WatchRace, {0}).Then({&Model(), IfDone([] { OpenView(); })});
}

// The race belongs to the temple fair, whose replies (TocMiaoHuiOP) say which part they are for.
void RegisterRace() {
  MyLauncher::Add<JinNiuSaiPaoFuBen>("JinNiuSaiPaoFuBen", "金牛快跑");
  MyLauncher::Add<JinNiuSaiPaoPanel>("JinNiuSaiPaoPanel", "金牛快跑报名");
  SureDialoguePanel::AddInvitation("JinNiuSaiPao", [] { OpenView(); });
  const auto onSuccess = [](FairRequest request, void (*handle)(const TocMiaoHuiOP&)) {
    Answers<TocMiaoHuiOP>::On({request}, [handle](const TocMiaoHuiOP& reply) {
      if (reply.bSuccess) handle(reply);
    });
  };
  onSuccess(BackBull, [](const TocMiaoHuiOP&) {
    MyLauncher::HideUi("JinNiuSaiPaoPanel");
    OpenView();
    MessageManger::Show("报名成功");
  });
  onSuccess(ListBackers, [](const TocMiaoHuiOP& reply) {
    constexpr FairRanking backers{"JinNiuBaoMingPanel", "参与玩家", "号", /*isContest=*/false};
    backers.Open(reply.infos);
  });
  onSuccess(RaceStarts, OnRaceStart);
  onSuccess(WatchRace, [](const TocMiaoHuiOP& reply) {
    KeepTimes(reply);
    if (MyLauncher::isShow("JinNiuSaiPaoFuBen")) OpenView();  // shows the new times
  });
}
