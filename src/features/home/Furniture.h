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

// The furniture in the player's room. Only the pieces that he has set up are visible.
class Furniture : public Group {
 public:
  using Group::Group;
  void Show() const;
};
