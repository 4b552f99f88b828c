#pragma once

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct PassiveSkillData;

// A bar that compares an aptitude with its usual maximum. A value above the maximum fills the bar a
// second time, in gold.
class AptitudeBar : public Bar {
 public:
  using Bar::Bar;
  void Show(const PassiveSkillData& kind, int value) const;
};

// A row with an aptitude of a partner's dao womb (daotai): what it adds to his stats, and its
// value.
class DaotaiProItemUI : public Component {
 public:
  void SetInfo(const PassiveSkillData& kind, int value, int womb);  // `womb` is the womb's level

 private:
  OwnLook look{this, "DaotaiProItem"};
  Label titleText{this, "DaotaiProItem/titleText"};
  Label currentZizhiText{this, "DaotaiProItem/currentZizhiText"};
  AptitudeBar zizhiSlider{this, "DaotaiProItem/zizhiSlider"};
  Label maxZizhiText{this, "DaotaiProItem/maxZizhiText"};
};

// A row that compares an aptitude before and after washing (xisui), which draws its value again.
class DaotaiXIsuiProItemUI : public Component {
 public:
  void SetInfo(const PassiveSkillData& kind, int value, int newValue);

 private:
  OwnLook look{this, "DaotaiXisuiItem"};
  Label titleText{this, "DaotaiXisuiItem/titleText"};
  Label changgeText{this, "DaotaiXisuiItem/changgeText"};
  AptitudeBar oldSlider{this, "DaotaiXisuiItem/bars/old/slider"};
  Label oldZizhiText{this, "DaotaiXisuiItem/bars/old/text"};
  AptitudeBar newSlider{this, "DaotaiXisuiItem/bars/new/slider"};
  Label newZizhiText{this, "DaotaiXisuiItem/bars/new/text"};
};
