#include "config/shentong.h"
#include "core/TextManager.h"
#include "features/skills/dharmabody.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "ui/Cost.h"
#include "ui/OlderPanel.h"
#include "ui/screen.h"

namespace {

constexpr int pearl = 416;

constexpr const char* mortalPrices =
    "一法，消耗<color=#FF000FFF>200点修为和3个天灵珠</color>修成<color=#00FF41FF>1点元灵力</"
    "color>，灌注入法身。\n\n"
    "七法，直接进行729次一法修炼，需要消耗<color=#FF000FFF>729x200=145800点修为和729x3="
    "2187个天灵珠</color>。直接获得<color=#00FF41FF>729点元灵力</color>，灌注入法身。\n\n"
    "十法，直接进行19683次一法修炼，需要消耗<color=#FF000FFF>19683x200=3936600点修为和19683x3="
    "59049个天灵珠 </color>。直接获得<color=#00FF41FF>19683点元灵力</color>，灌注入法身。";

std::string GoldenPrices() {
  const auto red = [](const char* text) { return TextManager::SetRedColor(text); };
  return "一金，消耗" + red("10万经验") + "和" + red("25万金钱") + "进行融合修成" +
         TextManager::SetColor("1点元灵力", ColorMySelf::Green) +
         "，灌注入金身。\n\n七金，直接进行729次一金修炼，需要消耗" + red("7290万经验") + "和" +
         red("729*25=18225万金钱") + "。直接获得" + red("729点元灵力") +
         "，灌注入金身。\n\n十金，直接进行19683次一金修炼，需要消耗" + red("196830万经验") + "和" +
         red("19683*25=492075万金钱") + "。直接获得" + red("19683点元灵力") + "，灌注入金身。";
}

// Turns what the player has into the essence of a body.
class FaShenXiuLianPanel final : public OlderPanel<FaShenXiuLianPanel> {
 public:
  void ShowFor(int index) {
    chosen = index;
    OlderPanel::Show();
  }

  void UpdateShow() override {
    const Body body(chosen);
    head.Show(body);
    expendDesc.SetText(body.isGolden ? GoldenPrices() : mortalPrices);
    oneBtn.SetText(body.isGolden ? "一金" : "一法");
    sevenBtn.SetText(body.isGolden ? "七金" : "七法");
    tenBtn.SetText(body.isGolden ? "十金" : "十法");
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody}); }

  // A full body has to break through first, if it can.
  std::string WhyNot(int kind) const {
    constexpr int64_t points[] = {1, 729, 19683};
    const int64_t times = points[kind - 1];
    const Body body(chosen);
    if (body.level < 1) return fmt::format("{}尚未激活，无法操作！", body.Name());
    if (body.IsAtTop() || body.exp >= body.Next().upexp) return "元灵力上限";
    Cost cost;
    if (body.isGolden)
      cost.Other("经验", Player().character01->exp, 100'000 * times).Coin(250'000 * times);
    else
      cost.Other("修为", Player().jingjieCurrentXiuwei, 200 * times).Item(pearl, 3 * times);
    return cost.Lack("{}不足，无法修炼");
  }
  void Train(int kind) { Model().CTosFaShenOp(DharmaOp::Cultivate, kind, chosen, 0, 0).ShowMask(); }

  BodyHead head{this};
  Label expendDesc{this, "expendDesc"};
  Button oneBtn{this, "keys/oneBtn", [this] { Train(1); }, "", [this] { return WhyNot(1); }};
  Button sevenBtn{this, "keys/sevenBtn", [this] { Train(2); }, "", [this] { return WhyNot(2); }};
  Button tenBtn{this, "keys/tenBtn", [this] { Train(3); }, "", [this] { return WhyNot(3); }};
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
