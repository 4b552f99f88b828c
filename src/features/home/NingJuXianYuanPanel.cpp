#include "config/cultivationrows.h"
#include "core/MessageManger.h"
#include "features/home/home.h"
#include "net/Answers.h"
#include "net/reachable.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/essence.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/Dropdown.h"
#include "ui/MyLauncher.h"
#include "ui/Widgets.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Here the player holds a wheel, which turns cultivation into immortal essence (xianyuan).
class NingJuXianYuanPanel final : public BaseUI {
 private:
  // Lists the amounts of essence from which the player chooses, and prepares the wheel.
  void OnCreate() override {
    std::vector<std::string> portions;
    for (const int portion : essencePortions) portions.push_back(fmt::format("凝聚{}点", portion));
    Dropdown_Dropdown.SetOptions(portions);
    auto& area = Button_animation.Object().GetOrAdd<TouchArea>();
    area.pressed.Add({this, &NingJuXianYuanPanel::OnPointerDown});
    area.released.Add({this, &NingJuXianYuanPanel::OnPointerUp});
    UpdateOn({VQPROPTYPE_XIUWEI});
  }

  // Resets the wheel and the bar, because the panel may have been closed in mid-turn.
  void OnShow(Any param1, Any param2, Args args) override {
    StopTweens(Button_animation.Object());
    Button_animation.Object().SetRotation(0);
    isHeld = isLooping = false;
    filledPart = drainPerSecond = 0;
    Slider_Slider.Set(0);
    Dropdown_Dropdown.Choose(0);
    Toggle_Toggle.Set(false);
    Text_NingJu.SetText(howTo);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any, Args) override { OnSetInfo({}, {}); }
  // Shows the player's immortal essence (仙元), and how much cultivation (修为) it costs.
  void OnSetInfo(Any, Any) override {
    const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
    if (!realm || !Player().character01) return;
    Text_jingjie.SetText("境界：{}", realm->name);
    Image_jingjieIcon.SetItem(realm->bigName, Quality::Orange);
    Text_xiuwei.SetText("修为：{}", Player().jingjieCurrentXiuwei);
    Text_xianyuan.SetText("仙元：{}/{}", Player().character01->xianYuan, realm->reqXianYuan);
    std::string tips = fmt::format("*每{}修为可以凝聚1点仙元\n", cultivationPerEssence);
    const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
    const int discount = root ? root->xianYuanRate : 0;  // in hundredths of a percent
    if (discount > 0) tips += fmt::format("{}降低凝练仙元修为消耗{}%", root->name, discount / 100);
    ningjuTips.SetText(tips);
  }
  void OnHide(Any) override { isHeld = isLooping = false; }

  // Returns which of the four amounts of essence the player has chosen, from 1.
  int Amount() const { return Dropdown_Dropdown.Chosen() + 1; }
  bool YanZhengXiuWei() const {
    return Player().jingjieCurrentXiuwei >=
           int64_t{cultivationPerEssence} * essencePortions[Dropdown_Dropdown.Chosen()];
  }

  void OnPointerDown() {
    if (!Tables().jingJieData.Find(Player().jingjieLevel + 1))
      return MessageManger::Show("已经达到境界上限，无需再凝聚仙元");
    if (!YanZhengXiuWei()) return MessageManger::Show("修为不足");
    StopTweens(Button_animation.Object());
    heldFor = secondsToDrain = 0;
    isHeld = true;
  }
  // The player has let go of the wheel, which turns and fills a bar while he holds it. It now turns
  // on until it stands upright again, and the bar runs empty meanwhile.
  void OnPointerUp() {
    if (isLooping || !isHeld) return;  // a looping wheel turns on without being held
    isHeld = false;
    Toggle_Toggle.Set(false);
    Text_NingJu.SetText(howTo);
    UpdateShow();
    SceneObject& wheel = Button_animation.Object();
    const int wholeTurns = int(wheel.Rotation()) / 360;           // negative: it turns clockwise
    TurnTo(wheel, float((wholeTurns - 1) * 360), unwindSeconds);  // for example from -400 to -720
    drainPerSecond = filledPart / unwindSeconds;
    secondsToDrain = unwindSeconds;
  }
  void Stop() {
    isLooping = false;
    Toggle_Toggle.Set(false);
    OnPointerUp();
  }
  void Stop(const char* reason) {
    Stop();
    MessageManger::Show(reason);
  }

  // The bar fills while the player holds the wheel, and runs empty after he has let go.
  void OnFrame(float seconds) override {
    if (isHeld) return Condense(seconds);
    if (secondsToDrain <= 0) return;
    secondsToDrain -= seconds;
    filledPart = std::max(filledPart - drainPerSecond * seconds, 0.0f);
    Slider_Slider.Set(filledPart);
  }
  // Turns the wheel and fills the bar. Each time it is full, the player gets some essence.
  void Condense(float seconds) {
    const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
    if (!realm || Player().character01->xianYuan >= realm->reqXianYuan) return Stop("达到仙元上限");
    if (!YanZhengXiuWei()) return Stop("修为不足");
    SpeedUp(seconds);
    TurnByItselfIfWanted();
    constexpr float degreesPerSecond = 726, secondsToFill = 5;  // at speed 1
    SceneObject& wheel = Button_animation.Object();
    wheel.SetRotation(wheel.Rotation() - speed * degreesPerSecond * seconds);
    filledPart = std::min(filledPart + speed * seconds / secondsToFill, 1.0f);
    // The next request must wait for the reply to the previous one. Until then, the bar stays full.
    if (filledPart >= 1 && IsServerReachable() && !Model().Awaits<TosJiaYuanOP>()) {
      filledPart = 0;
      Model().CTosJiaYuanOP(HomeOp::CondenseEssence, {Amount()});
    }
    Slider_Slider.Set(filledPart);
    ShowDots(seconds);
  }
  void ShowDots(float seconds) {
    condensedFor += seconds;
    constexpr float secondsPerDot = 0.5f;
    const size_t dots = size_t(condensedFor / secondsPerDot) % 3 + 1;
    Text_NingJu.SetText("凝聚仙元中" + std::string(dots, '.'));
  }
  // For each second that the player holds the wheel, its speed grows by 1. Once it has reached the
  // full speed, it keeps it, even if he lets go and begins again, when heldFor is 0 once more.
  void SpeedUp(float seconds) {
    heldFor += seconds;
    const float fullSpeed = speeds[Dropdown_Dropdown.Chosen()];
    speed = speed < fullSpeed ? heldFor : fullSpeed;
  }
  // If the player has ticked the box for it, the wheel goes on by itself once it is fast enough.
  void TurnByItselfIfWanted() {
    constexpr float speedForSmallestAmount = 0.2f;
    const float speedToLoop = speedForSmallestAmount * float(Amount());
    if (isLooping || !Toggle_Toggle.IsOn() || speed < speedToLoop) return;
    isLooping = true;
    MessageManger::Show("开启自动凝聚");
  }

  void OnToggle(bool isOn) {
    if (!isOn) Stop();
  }
  void OnClose() {
    Stop();
    Hide();
  }

  static constexpr const char* howTo = "按住五行盘，凝聚仙元";
  static constexpr float speeds[] = {10, 3, 1, 1}, unwindSeconds = 3;

  Label Text_tileName{this, "Bg/Image/#tileName"};
  Image Image_jingjieIcon{this, "Bg/#jingjieIcon"};
  Label Text_jingjie{this, "Bg/#jingjie"};
  Label Text_xiuwei{this, "Bg/#xiuwei"};
  Label Text_xianyuan{this, "Bg/#xianyuan"};
  Image Button_animation{this, "Bg/wuxingBg/#animation"};
  Bar Slider_Slider{this, "Bg/#Slider"};
  Label Text_NingJu{this, "Bg/#Slider/#ningjuText"};
  Dropdown Dropdown_Dropdown{this, "Bg/#Dropdown"};
  Toggle Toggle_Toggle{this, "Bg/#Toggle", &NingJuXianYuanPanel::OnToggle, "自动凝聚"};
  Label ningjuTips{this, "Bg/hinttext"};
  Button Button_closeBtn{this, "Bg/#closeBtn", &NingJuXianYuanPanel::OnClose};

  bool isHeld = false, isLooping = false;
  float heldFor = 0, speed = 0, filledPart = 0, condensedFor = 0;
  float secondsToDrain = 0, drainPerSecond = 0;  // after the player has let go of the wheel
};

void TellCondensed(const TocJiaYuanOP& reply) {
  MyLauncher::BaseSetInfo("NingJuXianYuanPanel");
  if (!reply.params.empty()) MessageManger::Show(fmt::format("凝聚{}点仙元", reply.params.back()));
}

}  // namespace

void RegisterEssence() {
  MyLauncher::Add<NingJuXianYuanPanel>("NingJuXianYuanPanel", "凝聚仙元");
  Answers<TocJiaYuanOP>::On({HomeOp::CondenseEssence}, TellCondensed);
}
