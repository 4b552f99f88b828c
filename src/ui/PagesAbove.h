#pragma once

#include <string>
#include <vector>

#include "ui/Panel.h"

// Opens pages above one another, and shows the title of the uppermost one:
//
//   PagesAbove::Open("ShopPanel", "修真坊市");
class PagesAbove final : public Component {
 public:
  static void Open(const std::string& uiName, const std::string& title = "");
  static void Close(const std::string& uiName);
  // Changes the title of a page if it is the uppermost one, even if it wasn't opened by Open.
  static void SetTitle(const std::string& uiName, const std::string& title);
  // Returns the uppermost visible page, or nullptr if there is none. The page `except` is ignored.
  static SceneObject* Top(const SceneObject* except = nullptr);

 private:
  struct Page {
    Ref<Panel> panel;
    Ref<SceneObject> below;
    std::string titleBelow;
  };

  void OnFrameEnd() override { Update(); }
  void Update();
  void Forget(size_t index);
  void NameTop();

  std::vector<Page> pages;
};
