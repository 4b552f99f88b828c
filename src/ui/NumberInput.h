#pragma once

#include <optional>

#include "core/MessageManger.h"
#include "core/typed.h"
#include "ui/Widgets.h"

// An input field for a whole number, such as the id of another player:
//
//   if (const auto id = idInput.Read("请输入要查找的ID")) Model().CTosViewOtherInfo(*id, 4, 0);
class NumberInput : public Input {
 public:
  using Input::Input;

  std::optional<int> Read(std::string_view ifEmpty = "请输入数字",
                          std::string_view ifOther = "只能输入数字") const {
    const auto number = ReadWhole(GetText());
    if (!number) MessageManger::Show(GetText().empty() ? ifEmpty : ifOther);
    return number;
  }
};
