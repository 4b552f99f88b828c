/*
 * Offers a guest two ways on: EnrollPanel for a proper account, or an account with random data
 * that is registered at once. RegisterGuestTrial adds the panel to the dialog layer.
 */
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "login/BrennicPanel.h"
#include "login/EnrollPanel.h"
#include "login/login.h"

namespace {

// Lets a guest try the game with a new account that has a random name.
class YouKeShiWanPanel final : public SinglePanel<YouKeShiWanPanel> {
 public:
  void Hide() override;

 private:
  void OnBtnClick();
  void OnGoonBtnClick();

  Button btn{this, "Button", &YouKeShiWanPanel::OnBtnClick, "注册账号"};
  Button goonBtn{this, "goonBtn", &YouKeShiWanPanel::OnGoonBtnClick, "继续试玩"};
};

// Closing the panel leads back to BrennicPanel.
void YouKeShiWanPanel::Hide() {
  SinglePanel::Hide();
  BrennicPanel::Instance().Show();
}

void YouKeShiWanPanel::OnBtnClick() {
  // Calls the base class, because the panel's own Hide would open BrennicPanel as well as
  // EnrollPanel.
  SinglePanel::Hide();
  EnrollPanel::Instance().Show(AccoutHandleType::ZhuChe);
}

void YouKeShiWanPanel::OnGoonBtnClick() {
  Hide();
  // The ranges keep the lengths fixed: seven digits after "brn", as in "brn1234567", and six for
  // the password.
  const std::string name = fmt::format("brn{}", ToolManager::RandomRange(1000001, 9999999));
  const std::string password = std::to_string(ToolManager::RandomRange(100001, 999999));
  WaitServerDataRet::Show();
  // The 0 says that the name isn't a phone number.
  NetManager::_instance->PostRegisterInfo(name, password, 0);
}

}  // namespace

void RegisterGuestTrial() {
  MyLauncher::Add<YouKeShiWanPanel>("YouKeShiWanPanel").On(Layer::Dialog);
}
