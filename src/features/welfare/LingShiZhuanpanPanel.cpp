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
  static void ChanggeNum(Drum& drum, int speed);
  void UpdateShowTimes() { descText.SetText("还剩余 {} 次机会", turns - Player().zhuanpanIndex); }

  Label titleText{this, "killTips"};
  Label descText{this, "descText"};
  Many<Label> digits{this, "zhuanpanBg/Image01/Text", drumCount};
  Button sureBtn{this, "sureBtn", [] { Model().CTosZhuanPan().ShowMask(); }, "",
                 &LingShiZhuanpanPanel::WhyNoTurn};
  Button chongzhiBtn{this, "chongzhiBtn", &LingShiZhuanpanPanel::OnchongzhiBtnClick, "再来",
                     [] { return Player().zhuanpanIndex < turns ? "" : noTurns; }};

  Drum drums[drumCount];
  int finalNum = 0;
  bool isStartPlay = false;
  float bianhuaTimer = 0;
};

// Shows the wheel of fortune at rest, with the prize if the player has won one.
void LingShiZhuanpanPanel::UpdateShow() {
  // While the drums turn, OnFrame changes their digits.
  if (isStartPlay) return UpdateShowTimes();
  // The device remembers the last prize until the player resets the wheel. It may be the prize of
  // another player, so the code also checks whether the present one has turned the wheel.
  const bool hasPrize = LocalCacheData::zhuanpanShifouChongzhi && Player().zhuanpanIndex > 0;
  titleText.SetText(TextManager::SetQualityColor("已开启", Quality::Green));
  chongzhiBtn.SetActive(hasPrize);
  sureBtn.SetActive(!hasPrize);
  sureBtn.SetText(std::to_string(GetIndexZuanshi(Player().zhuanpanIndex)));  // the next price
  SetNum(LocalCacheData::finalZhuanpanNum);  // splits the prize into the digits of the drums
  for (int i = 0; i < drumCount; ++i)
    digits[i + 1].SetText("{}", hasPrize ? drums[i].digit : digitAtRest);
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

// Sets at which digit of the prize each drum stops, and after how many steps. Their number only
// makes the drums stop one after the other, from right to left.
void LingShiZhuanpanPanel::SetNum(int prize) {
  finalNum = prize;
  int rest = std::max(prize, 0);
  int leastSteps = 12;  // the rightmost drum turns for at least 1.2 seconds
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
    digits[i + 1].SetText("{}", drums[i].shown);  // these labels are numbered from 1
  }
  if (std::ranges::any_of(drums, &Drum::IsTurning)) return;
  isStartPlay = false;
  MainTitlePanel::HoldBack(0);  // from now on the status bar shows the prize, too
  Tell(finalNum);
  UpdateShow();
}

// Turns a drum by one step, or shows its digit of the prize if it has no steps left. A turning drum
// only has to look lively: its digit grows by `speed`, after 9 comes 0, and a random digit replaces
// a number above 9.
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
