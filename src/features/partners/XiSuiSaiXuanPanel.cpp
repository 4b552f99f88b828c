#include "features/partners/XiSuiSaiXuanPanel.h"

#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "rules/partneraptitudes.h"
#include "ui/grades.h"

bool XiSuiSaiXuanData::IsMet(int now, int washed) const {
  if (integer != 0 && washed >= int64_t{now} + integer) return true;
  // Allows for rounding errors, so that an increase from 100 to 110 counts as 10%.
  constexpr double rounding = 1e-4;
  return percent != 0 && washed >= now * (1 + double(percent)) - rounding;
}

void XiSuiSaiXuanItem::SetInfo(const PassiveSkillData& aptitude) {
  kind = &aptitude;
  toggle.SetText(kind->name);
  toggle.Set(false);
  integer.SetText("");
  percent.SetText("");
}

// Returns the number in a field: 0 if the field is empty, or nothing if the text isn't a number.
static std::optional<double> NumberIn(const Input& field) {
  return field.GetText().empty() ? 0 : ReadDecimal(field.GetText());
}

// Returns how much the player wants this aptitude to rise, or nothing if a text isn't a number. He
// can type a number, a percentage or both. One of them is enough, but a 0 means "not asked for".
std::optional<XiSuiSaiXuanData> XiSuiSaiXuanItem::Target() const {
  const bool hasTypedNothing = integer.GetText().empty() && percent.GetText().empty();
  // Then any rise is enough, and 1 is the smallest. An aptitude of 0 may even stay as it is, since
  // `percent` (100%) asks for twice as much, which is also 0.
  if (hasTypedNothing) return XiSuiSaiXuanData{.id = kind->id, .integer = 1, .percent = 1};
  const std::optional<double> number = NumberIn(integer), percentage = NumberIn(percent);
  if (!number || !percentage) return {};
  return XiSuiSaiXuanData{.id = kind->id,
                          .integer = int(std::lround(*number * AptitudeUnit(*kind))),
                          .percent = float(*percentage) / 100};
}

// Asks which aptitudes rerolling shall improve. `handler` gets the settings when the panel closes.
void XiSuiSaiXuanPanel::Show(const std::vector<const PassiveSkillData*>& aptitudes,
                             Callback<const WashPlan&> handler) {
  onClose = std::move(handler);
  plan = {};
  times.Choose(0);
  list_Item.Fill(aptitudes, [](XiSuiSaiXuanItem& row, const auto* kind) { row.SetInfo(*kind); });
  SinglePanel::Show();
}

// Takes over the wanted aptitudes. Hide hands them to the page that has asked for them.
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

// Reads how fast and how often the client shall reroll, and when it accepts a good result.
void XiSuiSaiXuanPanel::ReadSpeed() {
  const WashPlan usual;  // has the values for fields without a number
  const auto numberIn = [](const Input& input, int otherwise) {
    const int number = ReadWhole(input.GetText()).value_or(0);
    return number > 0 ? number : otherwise;
  };
  const bool isOneByOne = times.Chosen() == 0;
  plan.xisuiType = isOneByOne ? 1 : Aptitudes::washesAtOnce;  // how many rolls a request asks for
  const int tenthsOfSecond = numberIn(xisuiInput, 1);         // between two requests
  plan.xisuiDelay = float(tenthsOfSecond) / 10;
  plan.tihuanDelay = numberIn(tihuanInput, usual.tihuanDelay);
  plan.xisuiTimes = numberIn(xisuiTimesInput, usual.xisuiTimes);
}

// Closes the dialog, and hands the settings to the page that has opened it.
void XiSuiSaiXuanPanel::Hide() {
  ReadSpeed();
  SinglePanel::Hide();
  const auto handler = std::exchange(onClose, {});
  handler(plan);  // does nothing if the dialog was closed before, because `onClose` was empty then
}
