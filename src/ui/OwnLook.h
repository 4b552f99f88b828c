#pragma once

#include <string>

class Component;

// For a piece that looks the same on every screen: its template becomes a child of the object that
// it is put on, unless the screen's own template has one of that name. Declare it before the
// widgets, whose paths begin with the name:
//
//   OwnLook look{this, "PlayerLine"};
//   Label nameText{this, "PlayerLine/nameText"};
struct OwnLook {
  OwnLook(Component* piece, const std::string& name);
};
