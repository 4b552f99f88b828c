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
  Label maxZizhiText{this, "DaotaiProItem/zizhiSlider/maxZizhiText"};
};

// An aptitude before and after its marrow was washed.
class DaotaiXIsuiProItemUI : public Component {
 public:
  void SetInfo(const PassiveSkillData& kind, int value, int newValue);

 private:
  OwnLook look{this, "DaotaiXisuiItem"};
  Label titleText{this, "DaotaiXisuiItem/titleText"};
  Label changgeText{this, "DaotaiXisuiItem/changgeText"};
  AptitudeBar oldSlider{this, "DaotaiXisuiItem/bars/oldSlider"};
  Label oldZizhiText{this, "DaotaiXisuiItem/bars/oldSlider/oldZizhiText"};
  AptitudeBar newSlider{this, "DaotaiXisuiItem/bars/newSlider"};
  Label newZizhiText{this, "DaotaiXisuiItem/bars/newSlider/newZizhiText"};
};
