#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/welfare/welfare.h"
#include "player/LocalCacheData.h"
#include "protocol/enums.h"
#include "protocol/welfare.h"
#include "rules/quality.h"
#include "rules/wheel.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

constexpr int turns = std::size(wheelPrices);
constexpr const char* noTurns = "没有次数了，请下次再来";

// Returns the price of the wheel's next turn after `index` turns, or 0 if no turn is left.
int GetIndexZuanshi(int index) {
  return index < 0 || index >= turns ? 0 : wheelPrices[index];
}

void Tell(int prize) {
  MessageManger::Show(fmt::format("恭喜你获得了 {}灵石", prize));
  LocalCacheData::SaveAccountInfo();
}

// The wheel of fortune, where the player pays spirit stones to win more of them.
class LingShiZhuanpanPanel final : public SinglePanel<LingShiZhuanpanPanel> {
 public:
  void UpdateShow() override;
  void SetZhuanpanStart(int prize);
  bool IsTurning() const { return isStartPlay; }

 private:
  // A drum turns by `steps`, then stops at `digit` of the prize. `shown` is its present digit.
  static constexpr int digitAtRest = 8;
  struct Drum {
    int digit = 0, shown = digitAtRest, steps = 0;
    bool IsTurning() const { return steps > 0; }
  };
  static constexpr int drumCount = 6;

  void OnCreate() override { UpdateOn({VQPROPTYPE_ZHUANPANINDEX}); }
  void OnFrame(float seconds) override;
  // While the wheel turns, the status bar doesn't count the stones that the player is about to win.
  // HoldBack(0) ends this, in case the panel closes before the wheel stops.
  void OnDisable() override { MainTitlePanel::HoldBack(0); }
  std::string WhyNoTurn() const;
  void OnchongzhiBtnClick() {
    LocalCacheData::zhuanpanShifouChongzhi = false;
    LocalCacheData::SaveAccountInfo();
    UpdateShow();
  }
  void SetNum(int prize);
  void ShowDigit(int drum, int digit) { digits[drum + 1].SetText("{}", digit); }
  static void ChanggeNum(Drum& drum, int speed);
  void UpdateShowTimes() { descText.SetText("还剩余 {} 次机会", turns - Player().zhuanpanIndex); }

  Label titleText{this, "killTips"};
  Label descText{this, "descText"};
  Many<Label> digits{this, "zhuanpanBg/Image01/Text", drumCount};  // numbered from 1
  Button sureBtn{this, "sureBtn", [] { Model().CTosZhuanPan().ShowMask(); }, "",
                 &LingShiZhuanpanPanel::WhyNoTurn};
  Button chongzhiBtn{this, "chongzhiBtn", &LingShiZhuanpanPanel::OnchongzhiBtnClick, "再来",
                     [] { return Player().zhuanpanIndex < turns ? "" : noTurns; }};

  Drum drums[drumCount];
  int finalNum = 0;
  bool isStartPlay = false;
  float bianhuaTimer = 0;
};

// Shows the wheel of fortune at rest: with the last prize until the player resets the wheel, and
// then with the price of the next turn.
void LingShiZhuanpanPanel::UpdateShow() {
  if (isStartPlay) return UpdateShowTimes();  // OnFrame shows the drums while they turn
  // The device stores the last prize, but not which of its players has won it. It can't have been a
  // player who hasn't turned the wheel, or whose own last prize was another one.
  const bool hasTurned = Player().zhuanpanIndex > 0;
  const bool isOwnPrize = LocalCacheData::finalZhuanpanNum == Player().finalZhuanpanNum;
  const bool hasPrize = LocalCacheData::zhuanpanShifouChongzhi && hasTurned && isOwnPrize;
  titleText.SetText(TextManager::SetQualityColor("已开启", Quality::Green));
  chongzhiBtn.SetActive(hasPrize);
  sureBtn.SetActive(!hasPrize);
  sureBtn.SetText("{}", /*price=*/GetIndexZuanshi(Player().zhuanpanIndex));
  SetNum(LocalCacheData::finalZhuanpanNum);  // gives each drum its digit of the prize
  for (int i = 0; i < drumCount; ++i) ShowDigit(i, hasPrize ? drums[i].digit : digitAtRest);
  UpdateShowTimes();
}

std::string LingShiZhuanpanPanel::WhyNoTurn() const {
  if (isStartPlay) return "当前正在转动，不可操作";
  if (Player().zhuanpanIndex >= turns) return noTurns;
  return Player().diamond < GetIndexZuanshi(Player().zhuanpanIndex) ? "灵石不足，无法操作" : "";
}

void LingShiZhuanpanPanel::SetZhuanpanStart(int prize) {
  SetNum(prize);
  bianhuaTimer = 0;
  isStartPlay = true;
  MainTitlePanel::HoldBack(prize);
  UpdateShowTimes();
}

// Sets at which digit of the prize each drum stops, and after how many steps. The drums stop one
// after the other, from right to left. Adding the digits makes the pauses between them uneven.
void LingShiZhuanpanPanel::SetNum(int prize) {
  finalNum = prize;
  int rest = std::max(prize, 0);
  int leastSteps = 12;  // 1.2 seconds, for the rightmost drum
  for (int i = drumCount - 1; i >= 0; --i) {
    // The leftmost drum shows all remaining digits, in case the prize has more than six.
    const int digit = i == 0 ? rest : rest % 10;
    drums[i] = {.digit = digit, .steps = leastSteps + digit};
    rest /= 10;
    leastSteps += 10;  // more than a digit adds, so the next drum stops later
  }
}

// Turns the drums step by step until each shows its digit of the prize.
void LingShiZhuanpanPanel::OnFrame(float seconds) {
  if (!isStartPlay) return;
  constexpr float secondsPerStep = 0.1f;
  bianhuaTimer += seconds;
  if (bianhuaTimer < secondsPerStep) return;
  bianhuaTimer -= secondsPerStep;
  for (int i = 0; i < drumCount; ++i) {
    const int speed = drumCount - i;  // the farther left, the faster
    ChanggeNum(drums[i], speed);
    ShowDigit(i, drums[i].shown);
  }
  if (std::ranges::any_of(drums, &Drum::IsTurning)) return;
  isStartPlay = false;
  MainTitlePanel::HoldBack(0);  // from now on the status bar shows the prize, too
  Tell(finalNum);
  UpdateShow();
}

// Turns a drum by one step, or shows its digit of the prize if it has no steps left. The digits of
// a turning drum mean nothing, and only have to look lively.
void LingShiZhuanpanPanel::ChanggeNum(Drum& drum, int speed) {
  if (!drum.IsTurning()) {
    drum.shown = drum.digit;
    return;
  }
  --drum.steps;
  const int next = drum.shown == 9 ? 0 : drum.shown + speed;
  drum.shown = next > 9 ? ToolManager::RandomRange(1, 10) : next;
}

}  // namespace

// Shows what the player has won at the wheel of fortune: on the wheel itself, or in a toast if the
// wheel isn't visible or still turns for an earlier prize.
void LogicModel::STocZhuanPan(const TocZhuanPan& reply) {
  if (!reply.bSuccess) return;
  const int prize = reply.GetDiamond;
  const Ref<LingShiZhuanpanPanel>& wheel = LingShiZhuanpanPanel::_instance;
  if (wheel && wheel->IsTurning()) return Tell(prize);  // the wheel keeps the earlier prize
  // The device saves the prize, so that the wheel shows it until the player resets it.
  LocalCacheData::finalZhuanpanNum = prize;
  PlayerInfoForSocket::_instance->finalZhuanpanNum = prize;
  LocalCacheData::zhuanpanShifouChongzhi = true;
  if (!wheel || !wheel->IsShown()) return Tell(prize);
  wheel->SetZhuanpanStart(prize);
}

void RegisterWheel() {
  MyLauncher::Add<LingShiZhuanpanPanel>("LingShiZhuanpanPanel", "灵石转盘");
  HinderItemUse(InfoType::ZhuanPanReset, [](const auto&) {
    return Player().zhuanpanIndex > 0 ? "" : "转盘还没有转过，无需重置";
  });
}
