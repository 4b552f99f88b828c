#include <map>

#include "config/shentong.h"
#include "core/TextManager.h"
#include "features/skills/wombs.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "player/wombgains.h"
#include "rules/wombs.h"
#include "ui/screen.h"

namespace {

std::string In(ColorMySelf color, const std::string& text) {
  return TextManager::SetColor(text, color);
}

std::string Whole(float amount) {
  return fmt::format("{:.0f}", amount);
}

// An ability (shentai) that increases two of a partner's attributes. `kind` is its id.
struct Pair {
  int kind;
  const char *header, *firstName, *secondName;
};
constexpr Pair pairs[] = {{111, "增加道侣暴击、抗暴", "暴击", "抗暴"},
                          {112, "增加道侣命中、闪避", "命中", "闪避"},
                          {121, "增加道侣穿透、减免", "穿透", "减免"},
                          {122, "增加道侣爆增、爆减", "爆增", "爆减"}};

}  // namespace

std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star) {
  using enum Womb::Kind;
  std::map<int, int> arts;
  for (const auto& [id, art] : Player().qiShuItem) arts[id] = art->lv;
  const std::vector<WombGain> gains = WombGains(partner, arts, kind, star);
  const float percent = kind.proNums.empty() ? 0 : float(kind.proNums[0]) / 100;
  const auto formula = [&](float rate, const std::string& of) {
    return TextManager::SetSize(fmt::format("（{:.7g}%*进化等级*(星级+5)/5{}）", rate, of), 16);
  };

  std::string text;
  if (kind.id == Attack || kind.id == Defence) {
    const char* name = kind.id == Attack ? "攻击力" : "防御力";
    const WombGain& gain = gains.at(0);
    text = fmt::format(
        "增加道侣{}\n增加Ⅰ：{}{}\n增加Ⅱ：{}{}", name, In(ColorMySelf::Green, Whole(gain.first)),
        formula(percent, "*神兵面板攻击力"), In(ColorMySelf::Blue, Whole(gain.byAptitudes)),
        formula(percent, fmt::format("*道心附加的{}", name)));
    text += In(ColorMySelf::Red, fmt::format("\n合计增加{}：{}", name, Whole(gain.Sum())));
  } else if (kind.id == SixAttributes) {
    text = fmt::format(
        "提升道侣六维属性\n提升：{}{}",
        In(ColorMySelf::Green, fmt::format("{:.1f}%", WombShare(partner, kind, star) * 100)),
        formula(percent, ""));
    text += In(ColorMySelf::Red, "\n（臂力、体魄、内息、身法、经脉、罡气为六维属性）");
  }
  for (const Pair& pair : pairs) {
    if (pair.kind != kind.id) continue;
    const auto lines = [&](const WombGain& gain, const char* stat, const char* first,
                           const char* second, ColorMySelf color) {
      const auto line = [&](const char* number, float amount, float rate, const char* source) {
        return fmt::format("\n增加{}：{}{}", number, In(color, Whole(amount)),
                           formula(rate, fmt::format("*{}附加{}", source, stat)));
      };
      return line(first, gain.first, percent, "奇术") +
             line(second, gain.byAptitudes, gain.aptitudeFactor * percent, "道心");
    };
    const WombGain &one = gains.at(0), &other = gains.at(1);
    text = pair.header + lines(one, pair.firstName, "Ⅰ", "Ⅱ", ColorMySelf::Green) +
           lines(other, pair.secondName, "Ⅲ", "Ⅳ", ColorMySelf::Blue);
    text += In(ColorMySelf::Red, fmt::format("\n合计增加{}：{}", pair.firstName, Whole(one.Sum())));
    text +=
        In(ColorMySelf::Blue, fmt::format("\n合计增加{}：{}", pair.secondName, Whole(other.Sum())));
  }
  return text + "\n" + In(ColorMySelf::Dark, TextManager::SetSize("（相同神胎只生效1个）", 16));
}
