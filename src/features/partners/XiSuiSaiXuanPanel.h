#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct PassiveSkillData;

// How much an aptitude must rise before automatic rerolling accepts it. One of the two is enough.
struct XiSuiSaiXuanData {
  int id = 0;         // of the aptitude
  int integer = 0;    // the rise as a number, or 0 if only `percent` counts
  float percent = 0;  // the rise as a part of the current value, such as 0.1, or 0

  bool IsMet(int now, int washed) const;
};

// The player's settings for rerolling a partner's aptitudes automatically.
struct WashPlan {
  Dictionary<int, XiSuiSaiXuanData> targets;  // by the index of the aptitude
  int xisuiType = 1;                          // how many rolls each request asks for: 1 or 10
  float xisuiDelay = 0.1f;                    // the pause between two requests in seconds
  int tihuanDelay = 0;  // for how many seconds the player can still refuse a good result
  int xisuiTimes = 100;
};

// A row for one aptitude, where the player types how much it must rise.
class XiSuiSaiXuanItem final : public Component {
 public:
  void SetInfo(const PassiveSkillData& aptitude);
  bool IsWanted() const { return toggle.IsOn(); }
  std::optional<XiSuiSaiXuanData> Target() const;

 private:
  const PassiveSkillData* kind = nullptr;

  Toggle toggle{this, "toggle"};
  Input integer{this, "integer", "数值"};
  Input percent{this, "percent", "百分比"};
};

// The dialog with the settings for rerolling a partner's aptitudes automatically.
class XiSuiSaiXuanPanel final : public SinglePanel<XiSuiSaiXuanPanel> {
 public:
  using SinglePanel::Show;
  // If the player cancels the dialog, the settings that `handler` gets have no targets.
  void Show(const std::vector<const PassiveSkillData*>& aptitudes,
            Callback<const WashPlan&> handler);
  void Hide() override;

 private:
  void OnSureBtnClick();
  void ReadSpeed();

  Rows<XiSuiSaiXuanItem> list_Item{this, "list"};
  Choice times{this, {{"times/tog01", "每次一洗"}, {"times/tog02", "每次十洗"}}, [] {}};
  Input xisuiInput{this, "inputs/xisuiInput", "1"};
  Input tihuanInput{this, "inputs/tihuanInput", "0"};
  Input xisuiTimesInput{this, "inputs/xisuiTimesInput", "100"};
  Button sureBtn{this, "sureBtn", &XiSuiSaiXuanPanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  WashPlan plan;
  Callback<const WashPlan&> onClose;
};
