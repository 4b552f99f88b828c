/*
 * Fills the rows for a partner's aptitudes, either one value with its bonus or the values before
 * and after a reroll. Both get their bars from AptitudeBar::Show and their "value/maximum" texts
 * from OutOf, with value2 as the maximum.
 */
#include "features/skills/DaotaiProItemUI.h"

#include "config/skill.h"
#include "ui/grades.h"

void AptitudeBar::Show(const PassiveSkillData& kind, int value) const {
  // A maximum of 0 gives an empty bar instead of a division by zero.
  const double rate = kind.value2 > 0 ? double(value) / kind.value2 : 0;
  const bool isOver = rate > 1;
  Object().Get<Picture>()->SetName(isOver ? "track-jade" : "track");
  Object().At("Fill").Get<Picture>()->SetName(isOver ? "track-gold" : "track-jade");
  // Above the maximum, the bar starts again in gold: 150 of 100 fills half.
  Set(isOver ? rate - 1 : rate);
}

namespace {

std::string OutOf(const PassiveSkillData& kind, int value) {
  return AptitudeText(kind, value) + "/" + AptitudeText(kind, kind.value2);
}

}  // namespace

void DaotaiProItemUI::SetInfo(const PassiveSkillData& kind, int value, int womb) {
  titleText.SetText(kind.name);
  // Multiplies in 64 bits, because the product may not fit an int.
  currentZizhiText.SetText("+" + AptitudeText(kind, int64_t{value} * womb));
  zizhiSlider.Show(kind, value);
  maxZizhiText.SetText(OutOf(kind, value));
}

void DaotaiXIsuiProItemUI::SetInfo(const PassiveSkillData& kind, int value, int newValue) {
  titleText.SetText(kind.name);
  oldSlider.Show(kind, value);
  oldZizhiText.SetText(OutOf(kind, value));
  newSlider.Show(kind, newValue);
  newZizhiText.SetText(OutOf(kind, newValue));
  const bool isWorse = newValue < value;  // no change at all counts as good
  changgeText.SetText(
      TextManager::SetColor(AptitudeText(kind, newValue - value) + (isWorse ? " ↓" : " ↑"),
                            isWorse ? ColorMySelf::Red : ColorMySelf::Green));
}
