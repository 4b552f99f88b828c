#include "features/partners/XiSuiSaiXuanPanel.h"

#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "rules/partneraptitudes.h"
#include "ui/grades.h"

bool XiSuiSaiXuanData::IsMet(int now, int washed) const {
  const bool hasRisen = integer != 0 && washed >= int64_t{now} + integer;
  // Allows for rounding errors, so that an increase from 100 to 110 counts as 10%.
  constexpr double rounding = 1e-4;
  return hasRisen || (percent != 0 && washed >= now * (1 + double(percent)) - rounding);
}

void XiSuiSaiXuanItem::SetInfo(const PassiveSkillData& aptitude) {
  kind = &aptitude;
  toggle.SetText(kind->name);
  toggle.Set(false);
  integer.SetText("");
  percent.SetText("");
}

std::optional<XiSuiSaiXuanData> XiSuiSaiXuanItem::Target() const {
  const bool hasNumber = !integer.GetText().empty(), hasPercent = !percent.GetText().empty();
  // If the player has typed no number, he accepts any increase of this aptitude.
  if (!hasNumber && !hasPercent)
    return XiSuiSaiXuanData{.id = kind->id, .integer = 1, .percent = 1};
  const auto rise = hasNumber ? ReadDecimal(integer.GetText()) : 0;
  const auto part = hasPercent ? ReadDecimal(percent.GetText()) : 0;
  if (!rise || !part) return {};
  return XiSuiSaiXuanData{.id = kind->id,
                          .integer = int(std::lround(*rise * AptitudeUnit(*kind))),
                          .percent = float(*part) / 100};
}

void XiSuiSaiXuanPanel::Show(const std::vector<const PassiveSkillData*>& aptitudes,
                             Callback<const WashPlan&> onClose) {
  tell = std::move(onClose);
  plan = {};
  times.Choose(0);
  list_Item.Fill(aptitudes, [](XiSuiSaiXuanItem& row, const auto* kind) { row.SetInfo(*kind); });
  SinglePanel::Show();
}

void XiSuiSaiXuanPanel::OnSureBtnClick() {
  Dictionary<int, XiSuiSaiXuanData> targets;
  for (size_t i = 0; i < list_Item.Count(); ++i) {
    if (!list_Item[i].IsWanted()) continue;
    const auto target = list_Item[i].Target();
    if (!target) return MessageManger::Show("请输入数字");
    targets[int(i)] = *target;
  }
  plan.targets = std::move(targets);
  Hide();
}

void XiSuiSaiXuanPanel::Hide() {
  const auto typed = [](const Input& input, int otherwise) {
    const int number = ReadWhole(input.GetText()).value_or(0);
    return number > 0 ? number : otherwise;
  };
  plan.xisuiType = times.Chosen() == 0 ? 1 : Aptitudes::washesAtOnce;
  plan.xisuiDelay = float(typed(xisuiInput, 1)) / 10;
  plan.tihuanDelay = typed(tihuanInput, 0);
  plan.xisuiTimes = typed(xisuiTimesInput, 100);
  SinglePanel::Hide();
  std::exchange(tell, {})(plan);
}
