#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/Widgets.h"

// Shows one of several panels inside another one, with a button for each:
//
//   Hub pages{this, "content", {{"menu/Button05", "每日答题", "DatiPanel"},
//                               {"menu/Button14", "战令", "ZhanLingPanel", "zhanlingBg"},
//                               {"menu/Button12", "许愿树", "XuYuanShuPanel", "",
//                                [] { Model().CTosGetXuYuanShuMainInfo(); }}}};
//
// Call pages.Choose(0) in the panel's Show to open the first page.
class Hub : public Group {
 public:
  struct Page {
    std::string button, caption;
    std::string panel;               // its name in MyLauncher
    std::string ground;              // a background that is shown only with this page
    std::function<void()> ask = {};  // sends a request that must be granted before the page opens
  };

  Hub(Component* panel, std::string_view path, std::vector<Page> pages);
  Hub(const Hub&) = delete;

  void Choose(int index);  // does the same as a tap on the page's button
  int Chosen() const { return buttons.Chosen(); }
  const Toggle& ButtonOf(int index) const { return buttons[index]; }
  // Call this when the reply to the request of a page has arrived (`ask`). `panel` is its name.
  void Answered(const std::string& panel);

 private:
  void OnTap(int index);
  void Open(int index);
  void ShowWanted();

  std::vector<Page> pages;
  Choice buttons;
  int wanted = 0, shown = 0;
};
