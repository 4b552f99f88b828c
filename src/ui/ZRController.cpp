#include "ui/ZRController.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/SceneObject.h"
#include "engine/Text.h"
#include "ui/Template.h"

namespace {

using enum ZRControllerType;

const std::map<std::string_view, ZRControllerType> kinds = {{"Active", Active},
                                                            {"Image", Image},
                                                            {"TextColor", TextColor},
                                                            {"TextFontSize", TextFontSize},
                                                            {"ImageColor", ImageColor},
                                                            {"WidthAndHeight", WidthAndHeight},
                                                            {"WidgetPosition", WidgetPosition}};

std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> pieces;
  std::istringstream rest(text);
  for (std::string piece; std::getline(rest, piece, separator);) pieces.push_back(piece);
  return pieces;
}

float ToNumber(const std::string& text) {
  float number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

// Reads the value that a widget gets in this state, for example its picture or its colour.
void ReadState(ControllerItem& state, ZRControllerType kind, const std::string& value) {
  switch (kind) {
    case Image:
      state.sprites.push_back(value);
      break;
    case TextColor:
    case ImageColor:
      state.colors.push_back(ParseColor(value).value_or(Color{}));
      break;
    case WidthAndHeight:
    case WidgetPosition: {
      const auto numbers = Split(value, ' ');
      state.v2s.push_back({ToNumber(numbers.at(0)), ToNumber(numbers.at(1))});
      break;
    }
    default:
      state.args.push_back(value);
  }
}

// Reads a controller from a template. It has several states, and changes some widgets in each.
void Read(SceneObject& object, const pugi::xml_node& element) {
  const std::string_view controls = element.attribute("controls").as_string("Active");
  const auto kind = kinds.find(controls);
  if (kind == kinds.end()) return Log::Error("a ZRController can't control {}", controls);
  auto& controller = object.Add<ZRController>();
  controller.ControllerName = element.attribute("name").as_string();
  controller.controller = kind->second;
  for (const pugi::xml_node& each : element.children("State")) {
    ControllerItem& state = controller.items.emplace_back();
    state.desc = each.attribute("desc").as_string();
    state.items = Split(each.attribute("of").as_string(), '|');
    for (const std::string& value : Split(each.attribute("values").as_string(), '|'))
      ReadState(state, controller.controller, value);
  }
  controller.Begin(element.attribute("state").as_int());
}

// Gives a widget the look that it has in this state. It is the widget number `i` of the state.
void SetLook(SceneObject& widget, ZRControllerType kind, const ControllerItem& state, size_t i) {
  switch (kind) {
    case Active:
      return;  // Apply shows and hides the widgets
    case Image:
      return widget.GetOrAdd<Picture>().SetName(state.sprites.at(i));
    case ImageColor:
      return widget.GetOrAdd<Picture>().SetTint(state.colors.at(i));
    case TextColor:
      return widget.GetOrAdd<Text>().SetColor(state.colors.at(i));
    case TextFontSize: {
      TextStyle style = widget.GetOrAdd<Text>().Style();
      style.size = ToNumber(state.args.at(i));
      return widget.Get<Text>()->SetStyle(style);
    }
    case WidthAndHeight:
      return widget.SetSize(state.v2s.at(i));
    case WidgetPosition:
      return widget.SetPosition(state.v2s.at(i));
  }
}

}  // namespace

void AddZRController() {
  Template::AddComponent("ZRController", Read);
}

// Only tests call it.
void ZRController::SelectIndex(int index) {
  const int before = selectIndex;
  SetSelectIndex(index);
  if (selectIndex != before) ChangedCall.Fire(*this);
}

void ZRController::SetSelectIndex(int index) {
  if (index < 0 || index >= std::ssize(items))
    throw std::out_of_range("ZRController SelectIndex Less value");
  if (index == selectIndex) return;
  selectIndex = index;
  Apply();
}

void ZRController::Begin(int index) {
  selectIndex = index;
  Apply();
}

// Gives the widgets the look that they have in the chosen state. A controller of the kind Active
// shows only the widgets of this state, and hides those of all others.
void ZRController::Apply() {
  if (selectIndex < 0 || selectIndex >= std::ssize(items)) return;
  const ControllerItem& state = items[selectIndex];
  if (controller != Active) {
    for (size_t i = 0; i < state.items.size(); ++i)
      SetLook(Object().At(state.items[i]), controller, state, i);
    return;
  }
  for (const ControllerItem& each : items)
    for (const std::string& widget : each.items)
      Object().At(widget).SetActive(std::ranges::count(state.items, widget) > 0);
}

void ZRController::CopyFrom(const Component& original) {
  const auto& from = static_cast<const ZRController&>(original);
  ControllerName = from.ControllerName;
  controller = from.controller;
  items = from.items;
  selectIndex = from.selectIndex;
}
