/*
 * Shows what training costs for one of two bodies and sends the player's order. ShowFor stores the
 * body in chosen, and UpdateShow, WhyNoTraining and Train all read it from there. The portion
 * numbers 1 to 3 link each button to its check, its price and its request.
 */
#include "config/shentong.h"
#include "core/TextManager.h"
#include "features/skills/dharmabody.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "rules/dharmabody.h"
#include "rules/goods.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// Returns what training the dharma body costs. 一法, 七法 and 十法 bring 3^0, 3^6 and 3^9 points.
std::string DharmaPrices() {
  using namespace DharmaBody;
  std::string text = fmt::format(
      "一法，消耗<color=#FF000FFF>{}点修为和{}个天灵珠</color>修成"
      "<color=#00FF41FF>1点元灵力</color>，灌注入法身。",
      cultivation, pearls);
  const auto add = [&](const char* name, int points) {
    // The numbered placeholders let one argument appear several times: {1}, the points, is also
    // the number of lessons and a factor in both products.
    text += fmt::format(
        "\n\n{0}，直接进行{1}次一法修炼，需要消耗<color=#FF000FFF>{1}x{2}={3}点修为和{1}x{4}={5}"
        "个天灵珠</color>。直接获得<color=#00FF41FF>{1}点元灵力</color>，灌注入法身。",
        name, points, cultivation, points * cultivation, pearls, points * pearls);
  };
  add("七法", portions[1]);
  add("十法", portions[2]);
  return text;
}

// Returns what training the golden body costs. 一金, 七金 and 十金 bring 3^0, 3^6 and 3^9 points.
std::string GoldenPrices() {
  using namespace DharmaBody;
  constexpr int64_t tenThousand = 10'000;
  const auto red = [](const std::string& text) { return TextManager::SetRedColor(text); };
  std::string text = "一金，消耗" + red(fmt::format("{}万经验", experience / tenThousand)) + "和" +
                     red(fmt::format("{}万金钱", coins / tenThousand)) + "进行融合修成" +
                     TextManager::SetColor("1点元灵力", ColorMySelf::Green) + "，灌注入金身。";
  // With 64-bit points, the products below are 64-bit too. They are divided by 10,000 only after
  // multiplying, so less is lost to rounding: 729 times 15,000 shows as 1093万, but dividing first
  // would give 729万.
  const auto add = [&](const char* name, int64_t points) {
    text +=
        fmt::format("\n\n{}，直接进行{}次一金修炼，需要消耗{}和{}。直接获得{}，灌注入金身。", name,
                    points, red(fmt::format("{}万经验", points * experience / tenThousand)),
                    red(fmt::format("{}*{}={}万金钱", points, coins / tenThousand,
                                    points * coins / tenThousand)),
                    red(fmt::format("{}点元灵力", points)));
  };
  add("七金", portions[1]);
  add("十金", portions[2]);
  return text;
}

// The panel where the player trains one of the two spirit bodies that strengthen his hero.
class FaShenXiuLianPanel final : public SinglePanel<FaShenXiuLianPanel> {
 public:
  void ShowFor(int index) {
    // Must come before Show, because drawing the panel depends on the chosen body.
    chosen = index;
    SinglePanel::Show();
  }

  // Offers one, seven or ten units of training for the chosen body.
  void UpdateShow() override {
    const Body body(chosen);
    head.Show(body);
    expendDesc.SetText(body.isGolden ? GoldenPrices() : DharmaPrices());
    oneBtn.SetText(body.isGolden ? "一金" : "一法");
    sevenBtn.SetText(body.isGolden ? "七金" : "七法");
    tenBtn.SetText(body.isGolden ? "十金" : "十法");
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody}); }

  // Returns why the player can't buy this portion of training, from 1 to 3, or an empty text.
  std::string WhyNoTraining(int portion) const {
    // Portions count from 1 but the array from 0, so portion 3 reads portions[2], which is 19683
    // points. The 64-bit type keeps the costs below from overflowing an int.
    const int64_t points = DharmaBody::portions[portion - 1];
    const Body body(chosen);
    if (body.level < 1) return fmt::format("{}尚未激活，无法操作！", body.Name());
    // Next is asked only for a body below its top. The portion's size doesn't matter here: with
    // 999 of 1000 points, even the largest portion passes this check.
    if (body.IsAtTop() || body.exp >= body.Next().upexp) return "元灵力上限";
    Cost cost;
    // The golden body takes experience and coins, the other one cultivation and pearls. Both use
    // the same constants as the price texts, so text and check agree.
    if (body.isGolden)
      cost.Other("经验", Player().character01->exp, DharmaBody::experience * points)
          .Coin(DharmaBody::coins * points);
    else
      cost.Other("修为", Player().jingjieCurrentXiuwei, DharmaBody::cultivation * points)
          .Item(Goods::spiritPearl, DharmaBody::pearls * points);
    return cost.Lack("{}不足，无法修炼");
  }
  void Train(int portion) {
    // Sends the portion's number and not its points, so the largest portion goes out as 3.
    Model().CTosFaShenOp(DharmaOp::Cultivate, portion, /*body=*/chosen, 0, 0).ShowMask();
  }

  BodyHead head{this};
  Label expendDesc{this, "expendDesc"};
  // The captions start empty because UpdateShow sets them to suit the body. Each button must pass
  // the same number to Train and WhyNoTraining, or it would check one portion and order another.
  Button oneBtn{this, "keys/oneBtn", [this] { Train(1); }, "", [this] { return WhyNoTraining(1); }};
  Button sevenBtn{this, "keys/sevenBtn", [this] { Train(2); }, "",
                  [this] { return WhyNoTraining(2); }};
  Button tenBtn{this, "keys/tenBtn", [this] { Train(3); }, "", [this] { return WhyNoTraining(3); }};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int chosen = 0;
};

}  // namespace

void ShowCultivation(int body) {
  FaShenXiuLianPanel::Instance().ShowFor(body);
}

void RegisterCultivationOfBodies() {
  MyLauncher::Add<FaShenXiuLianPanel>("FaShenXiuLianPanel", "修炼");
}
