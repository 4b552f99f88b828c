#pragma once

#include <string>
#include <vector>

#include "engine/Color.h"
#include "engine/Component.h"
#include "engine/Event.h"

// What a ZRController changes.
enum class ZRControllerType {
  Active,  // whether they are visible
  Image,
  TextColor,
  TextFontSize,
  ImageColor,
  WidthAndHeight,
  WidgetPosition,
};

// A ZRController gives several widgets a new look at the same time. This is one of the looks.
// `items` has the paths of the widgets, and the other lists have their pictures, colours and so on.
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

  // Both choose a state by its index, and throw if there is none. Only the first fires ChangedCall.
  void SelectIndex(int index);
  void SetSelectIndex(int index);
  int SelectIndex() const { return selectIndex; }
  Event<ZRController&> ChangedCall;

  // Begins with this state. If there is none, the widgets keep their look from the template.
  void Begin(int index);

 protected:
  void CopyFrom(const Component& original) override;

 private:
  void Apply();

  int selectIndex = 0;
};

// Lets XML templates contain the element <ZRController>.
void AddZRController();
