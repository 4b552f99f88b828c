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
  // Each drum turns by `steps` and then stops at `digit`, which is one digit of the prize. `shown`
  // is the digit that it shows at the moment.
  static constexpr int digitAtRest = 8;
  struct Drum {
    int digit = 0, shown = digitAtRest, steps = 0;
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
  static void ChanggeNum(Drum& drum, int jump);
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
  const bool hasTurned = Player().zhuanpanIndex > 0;
  const bool hasPrize = LocalCacheData::zhuanpanShifouChongzhi && hasTurned;
  titleText.SetText(TextManager::SetQualityColor("已开启", Quality::Green));
  chongzhiBtn.SetActive(hasPrize);
  sureBtn.SetActive(!hasPrize);
  const int priceOfNextTurn = GetIndexZuanshi(Player().zhuanpanIndex);
  sureBtn.SetText(std::to_string(priceOfNextTurn));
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

// Sets where the drums stop, one digit of the prize on each, and after how many steps. They stop
// one after the other, from right to left.
void LingShiZhuanpanPanel::SetNum(int prize) {
  finalNum = prize;
  int rest = std::max(prize, 0), leastSteps = 12;
  for (int i = drumCount - 1; i >= 0; --i) {
    // The leftmost drum shows all remaining digits, in case the prize has more than six.
    const int digit = i == 0 ? rest : rest % 10;
    drums[i] = {.digit = digit, .steps = leastSteps + digit};
    rest /= 10;
    leastSteps += 10;  // more than a digit can add, so the next drum stops later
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
    ChanggeNum(drums[i], /*jump=*/drumCount - i);
    digits[i + 1].SetText("{}", drums[i].shown);  // these labels are numbered from 1
  }
  const bool isTurning =
      std::ranges::any_of(drums, [](const Drum& drum) { return drum.steps > 0; });
  if (isTurning) return;
  isStartPlay = false;
  MainTitlePanel::HoldBack(0);  // from now on the status bar shows the prize, too
  Tell(finalNum);
  UpdateShow();
}

// Turns a drum by one step. Its digit grows by `jump`, and starts anew at a random one when it gets
// too large. This only has to look lively until the drum stops (steps 0) at its digit of the prize.
void LingShiZhuanpanPanel::ChanggeNum(Drum& drum, int jump) {
  if (drum.steps < 1) {
    drum.shown = drum.digit;
    return;
  }
  --drum.steps;
  drum.shown = drum.shown == 9 ? 0 : drum.shown + jump;
  if (drum.shown > 9) drum.shown = ToolManager::RandomRange(1, 10);
}

}  // namespace

// Shows what the player has won at the wheel of fortune: on the wheel itself, or in a toast if the
// wheel is still turning or isn't visible.
void LogicModel::STocZhuanPan(const TocZhuanPan& reply) {
  if (!reply.bSuccess) return;
  const Ref<LingShiZhuanpanPanel>& wheel = LingShiZhuanpanPanel::_instance;
  if (wheel && wheel->IsTurning()) return Tell(reply.GetDiamond);
  // From now on, the wheel shows this prize, even after a restart, until the player resets it.
  LocalCacheData::finalZhuanpanNum = reply.GetDiamond;
  LocalCacheData::zhuanpanShifouChongzhi = true;
  if (wheel && wheel->IsShown())
    wheel->SetZhuanpanStart(reply.GetDiamond);
  else
    Tell(reply.GetDiamond);
}

void RegisterWheel() {
  MyLauncher::Add<LingShiZhuanpanPanel>("LingShiZhuanpanPanel", "灵石转盘");
  HinderItemUse(InfoType::ZhuanPanReset, [](const auto&) {
    return Player().zhuanpanIndex > 0 ? "" : "转盘还没有转过，无需重置";
  });
}
