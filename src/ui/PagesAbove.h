#pragma once

#include <string>
#include <vector>

#include "ui/Panel.h"

// Opens pages above one another. The status bar shows the title of the uppermost page. When that
// page is closed, it shows the title of the page below again. A page has the title that was
// registered for it, unless another one is given:
//
//   PagesAbove::Open("ShopPanel", "修真坊市");
class PagesAbove final : public Component {
 public:
  static void Open(const std::string& uiName, const std::string& title = "");
  // Changes the title of a page that has just been opened in another way than by Open. Does nothing
  // if another page covers it.
  static void SetTitle(const std::string& uiName, const std::string& title);
  // Returns the uppermost page that is shown, other than `except`, or nullptr.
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
