#pragma once

#include <string>

class Component;

// Gives a component its own XML template, so that it looks the same on every screen. The template
// is built in a child object with this name. If the screen's template already has such a child,
// that is used. Declare OwnLook before the widgets, whose paths begin with the name:
//
//   OwnLook look{this, "PlayerLine"};
//   Label nameText{this, "PlayerLine/nameText"};
struct OwnLook {
  OwnLook(Component* piece, const std::string& name);
};
