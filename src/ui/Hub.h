#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/Widgets.h"

// Panels that share another one. Each belongs to a button and is made when that is first chosen;
// one is in sight:
//
//   Hub pages{this, "content", {{"menu/Button05", "每日答题", "DatiPanel"},
//                               {"menu/Button14", "战令", "ZhanLingPanel", "zhanlingBg"},
//                               {"menu/Button12", "许愿树", "XuYuanShuPanel", "",
//                                [] { Model().CTosGetXuYuanShuMainInfo(); }}}};
//
// The panel's Show calls pages.Choose(0).
class Hub : public Group {
 public:
  struct Page {
    std::string key, caption;
    std::string panel;               // as it is registered
    std::string ground;              // a picture of the hub that lies beneath this page only
    std::function<void()> ask = {};  // what the page needs first: its answer calls Answered
  };

  Hub(Component* panel, std::string_view path, std::vector<Page> pages);
  Hub(const Hub&) = delete;

  void Choose(int index);  // as a tap on its button does
  int Chosen() const { return keys.Chosen(); }
  const Toggle& KeyOf(int index) const { return keys[index]; }
  // Shows the page, unless the player has chosen another one meanwhile.
  void Answered(const std::string& panel);

 private:
  void OnTap(int index);
  void Open(int index);
  void ShowWanted();

  std::vector<Page> pages;
  Choice keys;
  int wanted = 0, shown = 0;
};
