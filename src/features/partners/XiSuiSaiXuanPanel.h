#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct PassiveSkillData;

// How much an aptitude has to rise before the result of a washing is accepted automatically.
struct XiSuiSaiXuanData {
  int id = 0;         // of the aptitude
  int integer = 0;    // the rise as a number, or 0
  float percent = 0;  // the rise as a part of the present value, or 0

  bool IsMet(int now, int washed) const;
};

// The settings of automatic washing.
struct WashPlan {
  Dictionary<int, XiSuiSaiXuanData> targets;  // by the index of the aptitude
  int xisuiType = 1;                          // washings for one request: one or ten
  float xisuiDelay = 0.1f;                    // seconds between them
  int tihuanDelay = 0;  // seconds in which the player can look at a good result and refuse it
  int xisuiTimes = 100;
};

// An aptitude with the target for it.
class XiSuiSaiXuanItem final : public Component {
 public:
  void SetInfo(const PassiveSkillData& aptitude);
  bool IsWanted() const { return toggle.IsOn(); }
  // Returns nothing when the typed text isn't a number.
  std::optional<XiSuiSaiXuanData> Target() const;

 private:
  const PassiveSkillData* kind = nullptr;

  Toggle toggle{this, "toggle"};
  Input integer{this, "integer", "数值"};
  Input percent{this, "percent", "百分比"};
};

// The panel where the player chooses these settings.
class XiSuiSaiXuanPanel final : public SinglePanel<XiSuiSaiXuanPanel> {
 public:
  using SinglePanel::Show;
  // The callback gets a plan without targets when the player closes the panel without confirming.
  void Show(const std::vector<const PassiveSkillData*>& aptitudes,
            Callback<const WashPlan&> onClose);
  void Hide() override;

 private:
  void OnSureBtnClick();

  Rows<XiSuiSaiXuanItem> list_Item{this, "list"};
  Choice times{this, {{"times/tog01", "每次一洗"}, {"times/tog02", "每次十洗"}}, [] {}};
  Input xisuiInput{this, "inputs/xisuiInput", "1"};
  Input tihuanInput{this, "inputs/tihuanInput", "0"};
  Input xisuiTimesInput{this, "inputs/xisuiTimesInput", "100"};
  Button sureBtn{this, "sureBtn", &XiSuiSaiXuanPanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  WashPlan plan;
  Callback<const WashPlan&> tell;
};
