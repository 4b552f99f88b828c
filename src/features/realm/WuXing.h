#pragma once

#include <map>
#include <string>

#include "ui/Widgets.h"

// One of the five elements (wuxing), to which the player can bind one of his resistances. This
// isn't saved, so it ends when he closes the client.
struct WuxingData {
  int WuXingId = 0, AddWuXingId = 0;  // AddWuXingId is the resistance, or 0 for none
  std::string WuXingName, WuXingDesc;
  bool bTrue = false;  // whether it is bound to a resistance

  static std::map<int, WuxingData> All();
  static int Unlocked();  // how many elements are unlocked, from the first one on
};

// The icon of one of the elements. A tap opens the dialog that binds a resistance to this element.
class WuXingItem final : public Component {
 public:
  void SetWuXingGridInfo(WuxingData& element);
  WuxingData& Element() const { return *wuxingData; }

 private:
  void OnWuXingGridClick();

  WuxingData* wuxingData = nullptr;  // in JingJiePanel, which is never destroyed

  Image icon{this, "icon"};
  Image bangdingTips{this, "bangdingTips"};
  Image maskBg{this, "mask"};
  Button btn{this, "", &WuXingItem::OnWuXingGridClick};
};
