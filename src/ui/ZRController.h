#pragma once

#include <string>
#include <vector>

#include "engine/Color.h"
#include "engine/Component.h"
#include "engine/Event.h"

// What a controller changes about its widgets.
enum class ZRControllerType {
  Active,  // which of them are seen
  Image,
  TextColor,
  TextFontSize,
  ImageColor,
  WidthAndHeight,
  WidgetPosition,
};

// One state: the paths of the widgets that it is about and, side by side, what each of them gets.
struct ControllerItem {
  std::string desc;
  std::vector<std::string> items;
  std::vector<std::string> sprites, args;
  std::vector<Color> colors;
  std::vector<Vec2> v2s;
};

// Switches widgets between states that the template describes:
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

  // Throws when there is no such state. SetSelectIndex tells nobody.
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

// The elements above, for Template::AddComponent.
void AddZRController();
