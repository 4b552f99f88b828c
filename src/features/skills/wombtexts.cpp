#include <cmath>

#include "config/item.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "features/skills/wombs.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "ui/screen.h"

using enum BattleInfoType;

namespace {

// The same effect is told by two sets of numbers.
struct Telling {
  float starFactor;
  const char* formula;     // of the stars
  float shareFactor;       // for what an aptitude adds as a share
  bool isArtRounded;       // what an art adds as a share is told in whole percents
  const char* beforeNote;  // of the six attributes
};
constexpr Telling preview{5, "(星级+5)/5", 100, true, ""},
    sheet{10, "(星级+10)/10", 1000, false, "\n"};

// What the attack of the weapon counts.
int WeaponAttack(const CharacterData& partner) {
  const auto& weapon = partner.weaponInventoryItem;
  if (!weapon || weapon->invetory->proNums.size() < 2) return 0;
  const std::vector<int>& attack = weapon->invetory->proNums;
  return (attack[0] + attack[1]) * (weapon->strengthLevel / 10 + 1) / 2;
}

// By the first aptitude for that stat.
float FromAptitudes(const CharacterData& partner, BattleInfoType stat, const Telling& telling) {
  for (size_t i = 0; i < partner.daotaiProIds.size(); ++i) {
    const PassiveSkillData& kind = *partner.daotaiProIds[i];
    if (kind.battleType != stat) continue;
    const float value = float(partner.daotaiLv) * float(partner.daotaiProNums.at(i));
    if (kind.units <= 1) return value;
    const bool isLevel = (stat >= XuanyunKangxing && stat <= JinfaKangxing) || stat == CritRate ||
                         stat == ToughRate || stat == HitRate || stat == DodgeRate;
    return value / float(kind.units) * (isLevel ? 1 : telling.shareFactor);
  }
  return 0;
}

// By the strange arts that reach his place.
float FromArts(const CharacterData& partner, BattleInfoType stat, const Telling& telling) {
  float sum = 0;
  for (const auto& [id, art] : Player().qiShuItem) {
    const QiShuData* row = Tables().qiShuData.Find(id);
    if (!row || (row->pos != 0 && row->pos != partner.pos)) continue;
    const PassiveSkillData* passive = Tables().passiveSkillData.Find(row->passiveSkillId);
    if (!passive || passive->battleType != stat) continue;
    const bool isRounded = telling.isArtRounded && passive->units > 1;
    sum += float(art->lv * (isRounded ? passive->value1 * 100 / 1000 : passive->value1));
  }
  return sum;
}

std::string In(ColorMySelf color, const std::string& text) {
  return TextManager::SetColor(text, color);
}

std::string Whole(float amount) {
  return fmt::format("{:.0f}", amount);
}

// Kinds that raise two stats, by what arts and aptitudes add to them.
struct Pair {
  int kind;
  const char *header, *firstName, *secondName;
  BattleInfoType first, second;
  float aptitudeFactor;
};
constexpr Pair pairs[] = {
    {111, "增加道侣暴击、抗暴", "暴击", "抗暴", CritRate, ToughRate, 3},
    {112, "增加道侣命中、闪避", "命中", "闪避", HitRate, DodgeRate, 3},
    {121, "增加道侣穿透、减免", "穿透", "减免", DamageDeepen, PhysicalDamageDown, 3},
    {122, "增加道侣爆增、爆减", "爆增", "爆减", CritDamageUp, CritDamageDown, 1.5f}};

}  // namespace

std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star,
                       bool isPreview) {
  enum { Attack = 101, Defence = 102, SixAttributes = 131 };
  const Telling& telling = isPreview ? preview : sheet;
  const float percent = kind.proNums.empty() ? 0 : float(kind.proNums[0]) / 100;
  const float base = (float(star) + telling.starFactor) *
                     (float(partner.jinhuaLv) * (percent / 100)) / telling.starFactor;
  const auto aptitudes = [&](BattleInfoType stat) { return FromAptitudes(partner, stat, telling); };
  const auto arts = [&](BattleInfoType stat) { return FromArts(partner, stat, telling); };
  const auto formula = [&](float rate, const std::string& of) {
    return TextManager::SetSize(fmt::format("（{:.7g}%*进化等级*{}{}）", rate, telling.formula, of),
                                16);
  };

  std::string text;
  if (kind.id == Attack || kind.id == Defence) {
    const char* name = kind.id == Attack ? "攻击力" : "防御力";
    const float byWeapon = base * float(WeaponAttack(partner));
    const float byAptitudes = kind.id == Attack
                                  ? base * std::nearbyint(aptitudes(AtkMin)) +
                                        base * std::nearbyint(aptitudes(AtkMax)) * 0.5f
                                  : base * std::nearbyint(aptitudes(Crdt));
    text = fmt::format("增加道侣{}\n增加Ⅰ：{}{}\n增加Ⅱ：{}{}", name,
                       In(ColorMySelf::Green, Whole(byWeapon)), formula(percent, "*神兵面板攻击力"),
                       In(ColorMySelf::Blue, Whole(byAptitudes)),
                       formula(percent, fmt::format("*道心附加的{}", name)));
    text +=
        In(ColorMySelf::Red, fmt::format("\n合计增加{}：{}", name, Whole(byWeapon + byAptitudes)));
  } else if (kind.id == SixAttributes) {
    text = fmt::format("提升道侣六维属性\n提升：{}{}",
                       In(ColorMySelf::Green, fmt::format("{:.1f}%", base * 100)),
                       formula(percent, ""));
    text += telling.beforeNote +
            In(ColorMySelf::Red, "（臂力、体魄、内息、身法、经脉、罡气为六维属性）");
  }
  for (const Pair& pair : pairs) {
    if (pair.kind != kind.id) continue;
    const float factor = pair.aptitudeFactor;
    const float firstByArts = base * arts(pair.first), secondByArts = base * arts(pair.second);
    const float firstByAptitudes = factor * base * aptitudes(pair.first);
    const float secondByAptitudes = factor * base * aptitudes(pair.second);
    const auto line = [&](const char* number, ColorMySelf color, float amount, float rate,
                          const char* source, const char* stat) {
      text += fmt::format("\n增加{}：{}{}", number, In(color, Whole(amount)),
                          formula(rate, fmt::format("*{}附加{}", source, stat)));
    };
    text = pair.header;
    line("Ⅰ", ColorMySelf::Green, firstByArts, percent, "奇术", pair.firstName);
    line("Ⅱ", ColorMySelf::Green, firstByAptitudes, factor * percent, "道心", pair.firstName);
    line("Ⅲ", ColorMySelf::Blue, secondByArts, percent, "奇术", pair.secondName);
    line("Ⅳ", ColorMySelf::Blue, secondByAptitudes, factor * percent, "道心", pair.secondName);
    text += In(ColorMySelf::Red, fmt::format("\n合计增加{}：{}", pair.firstName,
                                             Whole(firstByArts + firstByAptitudes)));
    text += In(ColorMySelf::Blue, fmt::format("\n合计增加{}：{}", pair.secondName,
                                              Whole(secondByArts + secondByAptitudes)));
  }
  return text + "\n" + In(ColorMySelf::Dark, TextManager::SetSize("（相同神胎只生效1个）", 16));
}
