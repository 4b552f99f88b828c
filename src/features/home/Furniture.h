#pragma once

#include "ui/Widgets.h"

// A piece of furniture in a room. A tap shows what effect it has.
class ItemJiaJuUI final : public Component {
 public:
  int jiaJuID = 0;

 private:
  void OnCreate() override;
  void onBtnClick();
};

// The furniture of a room. The XML template of the panel contains all furniture, each piece with
// the name of its item's icon. Show makes only those pieces visible that the player has set up:
//
//   Furniture furniture{this, "zhuangshi"};
//   furniture.Show();
class Furniture : public Group {
 public:
  using Group::Group;
  void Show() const;
};
