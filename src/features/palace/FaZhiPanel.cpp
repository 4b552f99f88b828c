#include "features/palace/FaZhiPanel.h"

#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/palace/grounds.h"
#include "model/checkedrequests.h"
#include "net/Answers.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "ui/screen.h"

using namespace GameServerMessage;

// In this dialog, the player gives his palace a name.
void FaZhiPanel::OnShow(Any param1, Any, Args) {
  isRenaming = Param<std::string>(param1) == "daochanggaiming";  // an item opens it this way
  InputField_InputField.SetText("");
  ShowWidgets(false);
  // The dialog unrolls like a paper scroll, and then its buttons appear.
  constexpr Vec2 open{504, 363};
  rect.SetSize({0, open.y});
  ResizeTo(rect, open, 1).Then({this, [this] { ShowWidgets(true); }});
}

void FaZhiPanel::ShowWidgets(bool shown) const {
  guang.SetActive(shown);
  InputField_InputField.SetActive(shown);
  Button_lingzhiBtn.SetActive(shown);
  closeBtn.SetActive(shown);  // the button hangs at the edge of the unrolled scroll
}

// In UTF-8, all bytes of a character except the first one begin with the bits 10.
static std::ptrdiff_t CountCharacters(const std::string& text) {
  return std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; });
}

// Checks the name that the player has typed for his palace, and sends it.
void FaZhiPanel::OnButton_lingzhiBtnClick() {
  const std::string& name = InputField_InputField.GetText();
  const auto length = CountCharacters(name);
  if (length < 2 || length > 3 || IsBlank(name)) return MessageManger::Show("请输入2或3个字的道号");
  if (isRenaming && name == Player().daochangName) return MessageManger::Show("道场已是此名");
  if (IsBlockedName(name)) return;  // it has shown a toast
  // SendName uses one of these two requests. A second tap before the answer does nothing.
  const bool isAwaited = Model().Awaits<TosModifyUserInfo>() || Model().Awaits<TosDuJieDeal>();
  if (!isAwaited) SendName(name);
}

// Requests a name for the palace, which messages call a dojo. With an item (isRenaming), the player
// can replace its name. Without one, he can only name a palace that has no name yet.
void FaZhiPanel::SendName(const std::string& name) const {
  if (isRenaming)  // the server ignores the type and the head, because of Renamed::Dojo
    Model().CTosModifyUserInfo(VQMODIFYUSERINFOTYPE_HEAD, name, /*head=*/0, Renamed::Dojo);
  else if (!Grounds::HaveName())
    Model().CTosDuJieDeal(ThunderOp::NameDojo, ThunderOp::Dojo, name);
}

// Handles the reply after the player has named his palace (dojo). The server sends the same type of
// message about tribulations, which have their own handlers.
void LogicModel::STocDuJieDeal(const TocDuJieDeal& reply) {
  if (!reply.isSuccess) return MessageManger::Show("渡劫相关操作失败！");
  const bool isNaming = reply.type == ThunderOp::Dojo && reply.id == ThunderOp::NameDojo;
  if (!isNaming) return Answers<TocDuJieDeal>::Give(reply.type, reply);
  MyUiManger::CloseBtnClick("FaZhiPanel");
  MessageManger::Show(reply.daochangName + "上仙");
  MessageManger::Show("欢迎来到" + reply.daochangName + "道场");
}
