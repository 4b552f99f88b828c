#pragma once

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct PassiveSkillData;

// A progress bar for an aptitude, which is an attribute that a partner can have. The bar is full at
// the usual maximum. A higher value fills it a second time, in gold.
class AptitudeBar : public Bar {
 public:
  using Bar::Bar;
  void Show(const PassiveSkillData& kind, int value) const;
};

// A row with an aptitude, one of the attributes that a partner's dao womb (daotai) gives him. It
// shows the aptitude's value and the resulting bonus, which is the value times the womb's level.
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

// A row with the old and the new value of a partner's aptitude. The player can have the values
// drawn again, which is called washing (xisui).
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
