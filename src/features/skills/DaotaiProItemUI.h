#pragma once

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct PassiveSkillData;

// How far an aptitude is, as a bar. It fills a second time for what exceeds the full value.
class AptitudeBar : public Bar {
 public:
  using Bar::Bar;
  void Show(const PassiveSkillData& kind, int value) const;
};

// One aptitude of a partner's dao womb: what it adds, and how far it is.
class DaotaiProItemUI : public Component {
 public:
  void SetInfo(const PassiveSkillData& kind, int value, int womb);  // its level

 private:
  OwnLook look{this, "DaotaiProItem"};
  Label titleText{this, "DaotaiProItem/titleText"};
  Label currentZizhiText{this, "DaotaiProItem/currentZizhiText"};
  AptitudeBar zizhiSlider{this, "DaotaiProItem/zizhiSlider"};
  Label maxZizhiText{this, "DaotaiProItem/maxZizhiText"};
};

// An aptitude before and after its marrow was washed.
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
