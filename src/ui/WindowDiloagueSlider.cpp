#include <cmath>

#include "config/item.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/Widgets.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"
#include "ui/shared.h"

using namespace GameServerMessage;

namespace {

// What can be done how often, as things stand.
struct Offer {
  int64_t most = 0;
  std::function<std::string(int)> costLine;
  std::function<std::string(int)> refusal;  // nothing when that many can be done
  std::function<void(int)> send;
};

Offer Appraise(int grade) {
  constexpr int64_t prices[] = {0, 20'000, 100'000, 500'000};
  if (grade < 1 || grade > 3) return {};
  const int64_t price = prices[grade];
  return {std::min<int64_t>(Player().leftDushiTimes, Cost().Coin(price).Times()),
          [=](int times) {
            return fmt::format("消耗:鉴宝次数x{}，金钱:{}万", times, times * price / 10'000);
          },
          [=](int times) { return Player().coin < price * times ? "金钱不足，攒够钱再来吧" : ""; },
          [=](int times) { Model().CTosDuShi(grade, VQDuShiKeZhan_OneTimes, 1, times); }};
}

Offer Consult(int) {
  constexpr int64_t price = 1'500'000;
  const auto exp = [] {
    const auto& player = Player();
    return player.character01 ? player.character01->exp : 0;
  };
  return {exp() / price,
          [](int times) {
            return fmt::format("请教:{}次，消耗:经验x{}", times,
                               ToolManager::NumShow(times * price));
          },
          [=](int times) { return exp() < times * price ? "经验不足，无法操作" : ""; },
          [](int times) { Model().CTosQiShuQingJiao(VQQiShuQingJiao_DaLi, times); }};
}

Offer Decompose(const Inventory& item) {
  const int id = item.id;
  return {Player().ComputeInventoryNum(id),
          [&item](int times) {
            return fmt::format("消耗:{}x{}，获得:{}x{}", item.name, times, ItemName(item.param2),
                               times * 2);
          },
          [=](int times) { return times > Player().ComputeInventoryNum(id) ? "道具不足" : ""; },
          [=](int times) { Model().CTosItemFenJie(id, times); }};
}

// So many of an item, and money, make the next better one.
Offer Compose(const Inventory& item, int each, int64_t firstPrice) {
  const int id = item.id;
  const auto price = std::llround(std::pow(3.0, item.lv - 1) * static_cast<double>(firstPrice));
  return {Cost().Item(id, each).Coin(price).Times(),
          [=, &item](int times) {
            return fmt::format("消耗:{}x{}、金钱:{}，获得:{}x{}", item.name, times * each,
                               ToolManager::NumShow(times * price), ItemName(item.param1), times);
          },
          [=](int times) {
            if (int64_t{times} * each > Player().ComputeInventoryNum(id)) return "道具不足";
            return Player().coin < times * price ? "金钱不足" : "";
          },
          [=](int times) { Model().CTosHaoRenKaHeCheng(id, times); }};
}

Offer BuyFieldFights(int) {
  constexpr int price = 50;
  const auto left = [] { return Player().yewaiMaxTimes() - Player().yewaiBossBuyTimes; };
  return {std::min<int64_t>(left(), Cost().Diamond(price).Times()),
          [](int times) { return fmt::format("消耗灵石:{}，增加次数:{}", times * price, times); },
          [=](int times) {
            if (left() <= 0) return "可购买次数不足，无法购买！";
            return Player().diamond < int64_t{times} * price ? "灵石不足，无法购买！" : "";
          },
          [](int times) { Model().CTosBuyYeWaiBossTimes(times); }};
}

Offer MakeOffer(const WindowDialogueData& data) {
  const Inventory* item = Tables().inventory.Find(data.arg);
  switch (data.type) {
    case WindowDialogueType::JianBao:
      return Appraise(data.arg);
    case WindowDialogueType::QingJiao:
      return Consult(data.arg);
    case WindowDialogueType::FenJie:
      return item ? Decompose(*item) : Offer();
    case WindowDialogueType::HeCheng:
      return item ? Compose(*item, 2, 5'000) : Offer();
    case WindowDialogueType::LingChenHeCheng:
      return item ? Compose(*item, 5, 20'000) : Offer();
    case WindowDialogueType::YeWaiAddTimes:
      return BuyFieldFights(data.arg);
  }
  return {};
}

// Asks how often something shall be done at once, as far as the player can pay for it.
class WindowDiloagueSlider final : public BaseUI {
 private:
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void OnSliderMove() { ShowCount(last); }
  void ShowCount(int64_t of);
  void Step(int by);
  void OnSureBtnClick();

  static constexpr int longest = 9999;  // what the slider can tell apart

  Label title{this, "Bg/Image/#title"};
  Label desc{this, "desc"};
  Label valueText{this, "#valueText"};
  Button jianBtn{this, "#jianBtn", [this] { Step(-1); }, "-"};
  Slider slider{this, "#Slider", &WindowDiloagueSlider::OnSliderMove};
  Button addBtn{this, "#addBtn", [this] { Step(1); }, "+"};
  Label costText{this, "#costText"};
  Button sureBtn{this, "#sureBtn", &WindowDiloagueSlider::OnSureBtnClick};

  WindowDialogueData data;
  Offer offer;
  int last = 0;
};

void WindowDiloagueSlider::OnShow(Any param1, Any param2, Args args) {
  const auto* given = std::any_cast<WindowDialogueData>(&param1);
  if (!given) return Hide();
  data = *given;
  OnUpdateShow(param2, args);
}

void WindowDiloagueSlider::OnUpdateShow(Any, Args) {
  title.SetText(data.title);
  desc.SetText(data.desc);
  sureBtn.SetText(data.btnName);
  offer = {};
  offer = MakeOffer(data);
  last = static_cast<int>(std::min<int64_t>(offer.most, longest));
  if (last < 1) return Hide();
  slider.SetRange(1, static_cast<float>(last), true);
  slider.Set(1);
  ShowCount(offer.most);
}

void WindowDiloagueSlider::ShowCount(int64_t of) {
  if (!offer.costLine) return;
  const int count = static_cast<int>(slider.Value());
  costText.SetText(offer.costLine(count));
  valueText.SetText("进度：{}/{}", count, of);
}

void WindowDiloagueSlider::Step(int by) {
  const float before = slider.Value();
  slider.Set(before + static_cast<float>(by));
  if (slider.Value() != before) ShowCount(last);
}

void WindowDiloagueSlider::OnSureBtnClick() {
  if (!offer.send) return Hide();
  const int count = static_cast<int>(slider.Value());
  const std::string refusal = offer.refusal(count);
  if (refusal.empty())
    offer.send(count);
  else
    MessageManger::Show(refusal);
  const Callback<> done = data.backacall;
  Hide();
  done();
}

}  // namespace

void RegisterQuantityDialog() {
  MyLauncher::Add<WindowDiloagueSlider>("WindowDiloagueSlider");
}
