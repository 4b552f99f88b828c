#pragma once

#include <string>

class Component;

// Gives a component its own XML template. Declare it before the component's widgets:
//
//   OwnLook look{this, "PlayerLine"};
//   Label nameText{this, "PlayerLine/nameText"};
struct OwnLook {
  OwnLook(Component* piece, const std::string& name);
};
