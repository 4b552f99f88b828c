#pragma once

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct PassiveSkillData;

// A progress bar for a partner's aptitude. Values above the usual maximum are gold.
class AptitudeBar : public Bar {
 public:
  using Bar::Bar;
  void Show(const PassiveSkillData& kind, int value) const;
};

// A row with one of a partner's aptitudes and the bonus that it gives him.
class DaotaiProItemUI : public Component {
 public:
  // The bonus is `value` times `womb`, a level of the partner that the player can raise.
  void SetInfo(const PassiveSkillData& kind, int value, int womb);

 private:
  OwnLook look{this, "DaotaiProItem"};
  Label titleText{this, "DaotaiProItem/titleText"};
  Label currentZizhiText{this, "DaotaiProItem/currentZizhiText"};
  AptitudeBar zizhiSlider{this, "DaotaiProItem/zizhiSlider"};
  Label maxZizhiText{this, "DaotaiProItem/maxZizhiText"};
};

// A row with the old and the new value of a partner's aptitude after a reroll.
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
