#pragma once

#include <map>
#include <string>

#include "ui/Widgets.h"

// One of the five elements of the spirit root. The player may bind it to a resistance. That is
// forgotten when the client quits.
struct WuxingData {
  int WuXingId = 0, AddWuXingId = 0;  // AddWuXingId: the resistance, 0 while it is free
  std::string WuXingName, WuXingDesc;
  bool bTrue = false;  // bound

  static std::map<int, WuxingData> All();
  static int Unlocked();  // how many elements the spirit root has opened, from the first on
};

// An element on the page of the spirit root. A tap on a free one opens the choice of a resistance.
class WuXingItem final : public Component {
 public:
  void SetWuXingGridInfo(WuxingData& element);
  WuxingData& Element() const { return *wuxingData; }

 private:
  void OnWuXingGridClick();

  // Belongs to the realm's page, which stays when it is closed.
  WuxingData* wuxingData = nullptr;

  Image icon{this, "icon"};
  Image bangdingTips{this, "bangdingTips"};
  Image maskBg{this, "mask"};
  Button btn{this, "", &WuXingItem::OnWuXingGridClick};
};
