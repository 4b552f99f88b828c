#pragma once

#include <string>

class Component;

// Builds a component's widgets from an XML template of its own. Declare it before the widgets:
//
//   OwnLook look{this, "PlayerLine"};
//   Label nameText{this, "PlayerLine/nameText"};
struct OwnLook {
  OwnLook(Component* piece, const std::string& name);
};
