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

// Returns the formula of a value. `rate` is in percent, and `source` adds another factor, if any.
std::string Formula(float rate, const std::string& source) {
  return TextManager::SetSize(fmt::format("（{:.7g}%*进化等级*(星级+5)/5{}）", rate, source), 16);
}

std::string SumOf(const char* stat, const WombGain& gain) {
  return fmt::format("\n合计增加{}：{}", stat, Whole(gain.Sum()));
}

// The text for a womb that increases the attack or the defence.
std::string EffectOnOne(const char* stat, const WombGain& gain, float percent) {
  return fmt::format("增加道侣{}\n增加Ⅰ：{}{}\n增加Ⅱ：{}{}", stat,
                     In(ColorMySelf::Green, Whole(gain.first)), Formula(percent, "*神兵面板攻击力"),
                     In(ColorMySelf::Blue, Whole(gain.byAptitudes)),
                     Formula(percent, fmt::format("*道心附加的{}", stat))) +
         In(ColorMySelf::Red, SumOf(stat, gain));
}

std::string EffectOnSix(float share, float percent) {
  return fmt::format("提升道侣六维属性\n提升：{}{}",
                     In(ColorMySelf::Green, fmt::format("{:.1f}%", share * 100)),
                     Formula(percent, "")) +
         In(ColorMySelf::Red, "\n（臂力、体魄、内息、身法、经脉、罡气为六维属性）");
}

// Two lines about one attribute: what the strange arts add to it, and what the partner's aptitudes
// add. The lines have the numbers `first` and `second`.
std::string GainsOf(const char* stat, const WombGain& gain, float percent, ColorMySelf color,
                    const char* first, const char* second) {
  return fmt::format("\n增加{}：{}{}\n增加{}：{}{}", first, In(color, Whole(gain.first)),
                     Formula(percent, fmt::format("*奇术附加{}", stat)), second,
                     In(color, Whole(gain.byAptitudes)),
                     Formula(gain.aptitudeFactor * percent, fmt::format("*道心附加{}", stat)));
}

std::string EffectOnPair(const Pair& pair, const std::vector<WombGain>& gains, float percent) {
  const WombGain &first = gains.at(0), &second = gains.at(1);
  return pair.header + GainsOf(pair.firstName, first, percent, ColorMySelf::Green, "Ⅰ", "Ⅱ") +
         GainsOf(pair.secondName, second, percent, ColorMySelf::Blue, "Ⅲ", "Ⅳ") +
         In(ColorMySelf::Red, SumOf(pair.firstName, first)) +
         In(ColorMySelf::Blue, SumOf(pair.secondName, second));
}

// Returns which attributes a womb increases. The player's strange arts (qishu) can add to this.
std::vector<WombGain> GainsBy(const ShenTaiData& kind, const CharacterData& partner, int star) {
  std::map<int, int> levelsOfArts;
  for (const auto& [id, art] : Player().qiShuItem) levelsOfArts[id] = art->lv;
  return WombGains(partner, levelsOfArts, kind, star);
}

// A womb (shentai) is an ability that increases all six basic attributes of a partner, a single one
// or a pair. Returns a text about this with the formulas, such as （3%*进化等级*(星级+5)/5）. They
// begin with the womb's `percent`.
std::string EffectOf(const CharacterData& partner, const ShenTaiData& kind, int star) {
  using enum Womb::Kind;
  const float percent = kind.proNums.empty() ? 0 : float(kind.proNums[0]) / 100;
  if (kind.id == SixAttributes) return EffectOnSix(WombShare(partner, kind, star), percent);
  const std::vector<WombGain> gains = GainsBy(kind, partner, star);  // one for each attribute
  if (kind.id == Attack) return EffectOnOne("攻击力", gains.at(0), percent);
  if (kind.id == Defence) return EffectOnOne("防御力", gains.at(0), percent);
  const auto pair = std::ranges::find(pairs, kind.id, &Pair::kind);
  return pair == std::end(pairs) ? "" : EffectOnPair(*pair, gains, percent);
}

}  // namespace

// Returns what a womb of this kind does for the partner, with the formulas.
std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star) {
  const std::string rule = TextManager::SetSize("（相同神胎只生效1个）", 16);
  return EffectOf(partner, kind, star) + "\n" + In(ColorMySelf::Dark, rule);
}
