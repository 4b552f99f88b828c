/*
 * Unrolls a scroll on which the player types a name of two or three characters. The input field
 * and the button stay hidden until the scroll is open.
 */
#include "ui/FaZhiPanel.h"

#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"

void FaZhiPanel::OnShow(Any param1, Any, Args) {
  isRenaming = Param<std::string>(param1) == "daochanggaiming";
  InputField_InputField.SetText("");
  ShowWidgets(false);
  // The scroll unrolls first.
  constexpr Vec2 open{504, 363};
  rect.SetSize({0, open.y});
  ResizeTo(rect, open, 1).Then({this, [this] { ShowWidgets(true); }});
}

void FaZhiPanel::ShowWidgets(bool shown) const {
  guang.SetActive(shown);
  InputField_InputField.SetActive(shown);
  Button_lingzhiBtn.SetActive(shown);
}

void FaZhiPanel::OnButton_lingzhiBtnClick() {
  const std::string& name = InputField_InputField.GetText();
  // Counts characters instead of bytes by skipping UTF-8 continuation bytes, which have the form
  // 10xxxxxx. 清风 has 6 bytes but counts as 2.
  const auto length = std::ranges::count_if(name, [](char byte) { return (byte & 0xc0) != 0x80; });
  if (length != 2 && length != 3) return MessageManger::Show("请输入2或3个字的道号");
  if (!isRenaming && PlayerInfoForSocket::_instance->daochangName == "val")  // it has none yet
    LogicModel::Instance->CTosDuJieDeal(2, 3, name);
}
