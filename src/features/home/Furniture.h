#pragma once

#include "ui/Widgets.h"

// A piece of furniture in a room. A tap tells what it is good for.
class ItemJiaJuUI final : public Component {
 public:
  int jiaJuID = 0;

 private:
  void OnCreate() override;
  void onBtnClick();
};

// The furniture of a room, of which only what the player has set up is in sight. The template has
// all of it, each under the name of its item's icon:
//
//   Furniture furniture{this, "zhuangshi"};
//   furniture.Show();
class Furniture : public Group {
 public:
  using Group::Group;
  void Show() const;
};
