#include "features/partners/XiSuiSaiXuanPanel.h"

#include "config/skill.h"
#include "core/typed.h"

bool XiSuiSaiXuanData::IsMet(int now, int washed) const {
  const bool hasRisen = integer != 0 && washed >= int64_t{now} + integer;
  // A value such as 110 is reached by 110, whatever the fraction is as a binary number.
  constexpr double rounding = 1e-4;
  return hasRisen || (percent != 0 && washed >= now * (1 + double(percent)) - rounding);
}

void XiSuiSaiXuanItem::SetInfo(const PassiveSkillData& kind) {
  toggle.SetText(kind.name);
  toggle.Set(false);
  integer.SetText("");
  percent.SetText("");
}

// Any rise will do when neither is typed. What is typed stands alone.
XiSuiSaiXuanData XiSuiSaiXuanItem::Target(int id) const {
  const bool hasNumber = !integer.GetText().empty(), hasPercent = !percent.GetText().empty();
  if (!hasNumber && !hasPercent) return {.id = id, .integer = 1, .percent = 1};
  return {.id = id,
          .integer = ReadWhole(integer.GetText()).value_or(0),
          .percent = float(ReadWhole(percent.GetText()).value_or(0)) / 100};
}

void XiSuiSaiXuanPanel::Show(const std::vector<const PassiveSkillData*>& aptitudes,
                             Callback<const WashPlan&> onClose) {
  offered = aptitudes;
  tell = std::move(onClose);
  plan = {};
  times.Choose(0);
  list_Item.Fill(offered, [](XiSuiSaiXuanItem& row, const auto* kind) { row.SetInfo(*kind); });
  OlderPanel::Show();
}

void XiSuiSaiXuanPanel::OnSureBtnClick() {
  for (size_t i = 0; i < offered.size(); ++i)
    if (list_Item[i].IsWanted()) plan.targets[int(i)] = list_Item[i].Target(offered[i]->id);
  Hide();
}

void XiSuiSaiXuanPanel::Hide() {
  const auto typed = [](const Input& input, int otherwise) {
    const int number = ReadWhole(input.GetText()).value_or(0);
    return number > 0 ? number : otherwise;
  };
  plan.xisuiType = times.Chosen() == 0 ? 1 : 10;
  plan.xisuiDelay = float(typed(xisuiInput, 1)) / 10;
  plan.tihuanDelay = typed(tihuanInput, 0);
  plan.xisuiTimes = typed(xisuiTimesInput, 100);
  OlderPanel::Hide();
  std::exchange(tell, {})(plan);
}
