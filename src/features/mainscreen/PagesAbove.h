#pragma once

#include <string>
#include <vector>

#include "ui/Panel.h"

// Pages that lie over one another. The status bar names the uppermost; closing it gives back the
// one below, with its title:
//
//   PagesAbove::Open("JubaogePanel", "聚宝阁");
class PagesAbove final : public Component {
 public:
  static void Open(const std::string& uiName, const std::string& title);
  // The same for a page that has just been shown, with parameters or by a function of its own.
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

  std::vector<Page> pages;
};
