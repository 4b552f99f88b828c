#pragma once

#include "ui/ItemIcon.h"

struct MagicWeapon;

// A kind of treasure, or a spirit soul, with its name.
class FaBaoItem final : public Component {
 public:
  void SetInfo(const MagicWeapon* it);  // without one it stays as it is
  void SetLingPo(const Inventory* it);
  void Hide(const std::string& prompt = {});

 private:
  ItemIcon Icon{this, "Icon"};
  Label Name{this, "Name"};
};
