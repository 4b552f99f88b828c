#pragma once

#include <map>
#include <string>

#include "ui/Widgets.h"

// One of the five elements of the player's spirit root. Closing the client unbinds its resistance.
struct WuxingData {
  int WuXingId = 0, AddWuXingId = 0;  // AddWuXingId is the resistance, or 0 for none
  std::string WuXingName, WuXingDesc;
  bool bTrue = false;  // whether it is bound to a resistance

  static std::map<int, WuxingData> All();
  static int Unlocked();  // how many elements are unlocked, from the first one on
};

// An element of the spirit root. A tap lets the player bind it to a resistance.
class WuXingItem final : public Component {
 public:
  void SetWuXingGridInfo(WuxingData& element);
  WuxingData& Element() const { return *wuxingData; }

 private:
  void OnWuXingGridClick();

  // The element that is shown here. It belongs to JingJiePanel, which is never destroyed.
  WuxingData* wuxingData = nullptr;

  Image icon{this, "icon"};
  Image bangdingTips{this, "bangdingTips"};
  Image maskBg{this, "mask"};
  Button btn{this, "", &WuXingItem::OnWuXingGridClick};
};
