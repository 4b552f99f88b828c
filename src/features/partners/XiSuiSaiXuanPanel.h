#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

struct PassiveSkillData;

// How much an aptitude has to rise before a washing is accepted by itself.
struct XiSuiSaiXuanData {
  int id = 0;         // of the aptitude
  int integer = 0;    // by so much of its value
  float percent = 0;  // or by that part of its value

  bool IsMet(int now, int washed) const;
};

// What the player wants of washing that goes on by itself.
struct WashPlan {
  Dictionary<int, XiSuiSaiXuanData> targets;  // by the place of the aptitude
  int xisuiType = 1;                          // washings at once: one or many
  float xisuiDelay = 0.1f;                    // seconds between them
  int tihuanDelay = 0;                        // seconds to look at a good one
  int xisuiTimes = 100;
};

// One aptitude with its target.
class XiSuiSaiXuanItem final : public Component {
 public:
  void SetInfo(const PassiveSkillData& aptitude);
  bool IsWanted() const { return toggle.IsOn(); }
  // Nothing when something else than numbers is typed.
  std::optional<XiSuiSaiXuanData> Target() const;

 private:
  const PassiveSkillData* kind = nullptr;

  Toggle toggle{this, "toggle"};
  Input integer{this, "integer", "数值"};
  Input percent{this, "percent", "百分比"};
};

// Where the player says it.
class XiSuiSaiXuanPanel final : public OlderPanel<XiSuiSaiXuanPanel> {
 public:
  using OlderPanel::Show;
  // The answer has no targets when the player closes the panel without agreeing to them.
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
