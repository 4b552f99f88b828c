#pragma once

#include <string>
#include <vector>

#include "engine/Color.h"
#include "engine/Component.h"
#include "engine/Event.h"

// The property of the widgets that a ZRController changes.
enum class ZRControllerType {
  Active,  // whether they are visible
  Image,
  TextColor,
  TextFontSize,
  ImageColor,
  WidthAndHeight,
  WidgetPosition,
};

// A state of a ZRController: the paths of some widgets, and a value for each.
struct ControllerItem {
  std::string desc;
  std::vector<std::string> items;
  std::vector<std::string> sprites, args;
  std::vector<Color> colors;
  std::vector<Vec2> v2s;
};

// Switches widgets between several states, which are described in the panel's XML template:
//
//   <ZRController name="vip" controls="TextColor">
//     <State of="name" values="#FFFFFF"/>
//     <State of="name|price" values="#FF9A03|#FF0000"/>
//   </ZRController>
class ZRController final : public Component {
 public:
  std::string ControllerName;
  ZRControllerType controller = ZRControllerType::Active;
  std::vector<ControllerItem> items;

  // Both throw if there is no such state. Only SelectIndex fires ChangedCall.
  void SelectIndex(int index);
  void SetSelectIndex(int index);
  int SelectIndex() const { return selectIndex; }
  Event<ZRController&> ChangedCall;

  void Apply();

 protected:
  void CopyFrom(const Component& original) override;

 private:
  int selectIndex = 0;
};

// Lets the XML templates of panels contain the elements <ZRController> and <State>.
void AddZRController();
