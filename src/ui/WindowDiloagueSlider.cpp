#include "core/MessageManger.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/Widgets.h"
#include "ui/WindowDialogueData.h"
#include "ui/shared.h"

namespace {

// The dialog with a slider on which the player chooses a number, for example of items to use.
class WindowDiloagueSlider final : public BaseUI {
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void OnSliderMove() { ShowCount(sliderEnd); }
  void ShowCount(int64_t total);
  void Step(int by);
  void OnSureBtnClick();

  static constexpr int mostAtOnce = 9999;

  Label title{this, "Bg/Image/#title"};
  Label desc{this, "desc"};
  Label valueText{this, "#valueText"};
  Button jianBtn{this, "#jianBtn", [this] { Step(-1); }, "-"};
  Slider slider{this, "#Slider", &WindowDiloagueSlider::OnSliderMove};
  Button addBtn{this, "#addBtn", [this] { Step(1); }, "+"};
  Label costText{this, "#costText"};
  Button sureBtn{this, "#sureBtn", &WindowDiloagueSlider::OnSureBtnClick};

  WindowDialogueData data;
  int sliderEnd = 0;
};

void WindowDiloagueSlider::OnShow(Any param1, Any param2, Args args) {
  const auto* given = std::any_cast<WindowDialogueData>(&param1);
  if (!given) return Hide();
  data = *given;
  slider.Set(1);
  OnUpdateShow(param2, args);
}

// Lets the player choose a number of pieces. If he can't have any, he only learns why.
void WindowDiloagueSlider::OnUpdateShow(Any, Args) {
  title.SetText(data.title);
  desc.SetText(data.desc);
  sureBtn.SetText(data.btnName);
  const int64_t possible = data.offer.most;  // for example, as many as he can pay for
  sliderEnd = static_cast<int>(std::min<int64_t>(possible, mostAtOnce));
  if (sliderEnd < 1) {
    if (data.offer.refusal) MessageManger::Show(data.offer.refusal(1));  // why not even one
    return Hide();
  }
  slider.SetRange(1, static_cast<float>(sliderEnd), /*onlyWhole=*/true);
  // At first, the dialog shows him how many are possible in all, for example 1/12000. While he
  // moves the slider, it shows how many he can have at once, for example 2/9999.
  ShowCount(possible);
}

void WindowDiloagueSlider::ShowCount(int64_t total) {
  if (!data.offer.costLine) return;
  const int count = static_cast<int>(slider.Value());
  costText.SetText(data.offer.costLine(count));
  valueText.SetText("进度：{}/{}", count, total);
}

void WindowDiloagueSlider::Step(int by) {
  const float before = slider.Value();
  slider.Set(before + static_cast<float>(by));
  if (slider.Value() != before) ShowCount(sliderEnd);
}

// Sends the request for the chosen number of pieces, or tells the player what hinders it. In both
// cases the dialog closes, and the page that has opened it is told (backacall).
void WindowDiloagueSlider::OnSureBtnClick() {
  if (!data.offer.send) return Hide();
  const int count = static_cast<int>(slider.Value());
  const std::string refusal = data.offer.refusal(count);
  if (refusal.empty())
    data.offer.send(count);
  else
    MessageManger::Show(refusal);
  const Callback<> done = data.backacall;  // copied, because it may open the dialog again
  Hide();
  done();
}

}  // namespace

void RegisterQuantityDialog() {
  MyLauncher::Add<WindowDiloagueSlider>("WindowDiloagueSlider");
}
