#pragma once

#include <string>
#include <vector>

#include "ui/Panel.h"

// Pages that lie over one another. The status bar names the uppermost; closing it gives back the
// one below, with its title. Pages are called as they were registered, or otherwise when they are
// opened so:
//
//   PagesAbove::Open("ShopPanel", "修真坊市");
class PagesAbove final : public Component {
 public:
  static void Open(const std::string& uiName, const std::string& title = "");
  // Calls a page so that has just been shown, with parameters or by a function of its own. One that
  // another page covers leaves the title alone.
  static void SetTitle(const std::string& uiName, const std::string& title);
  // The uppermost page in sight but for that one.
  static SceneObject* Top(const SceneObject* except = nullptr);

 private:
  struct Page {
    Ref<Panel> panel;
    Ref<SceneObject> below;
    std::string titleBelow;
  };

  void OnFrameEnd() override;
  void NameTop();

  std::vector<Page> pages;
};
