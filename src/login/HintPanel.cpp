#include "login/HintPanel.h"

#include "core/MessageManger.h"
#include "core/scenes.h"
#include "engine/Stage.h"

// Shows a hint for a moment. Outside of the login screen, it is a usual toast.
void HintPanel::Show(const std::string& text) {
  if (Stage::Get().scenes.Active() != loginScene) return MessageManger::Show(text);
  HintPanel& hint = Instance();
  hint.hintText.SetText(text);
  hint.Show();
  hint.closing.Stop();
  hint.closing = After(1.5f, {&hint, &HintPanel::Hide});
}

// Tells the player that he has done this with his account.
void HintPanel::Show(AccoutHandleType type) {
  using enum AccoutHandleType;
  if (type == ZhuChe) return Show("注册成功");
  if (type == forgetPass) return Show("修改成功");
  if (type == BinDing) return Show("绑定成功");
  if (type == Certification) return Show("实名认证成功");
  Show("道友福缘深厚");  // good wishes, if there is nothing to say about the account
}
