// The panels where the player changes his name or his sex.

#include "config/NetManager.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/cultivation/Portrait.h"
#include "features/cultivation/cultivation.h"
#include "login/texts.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

class ChangeNamePanel final : public SinglePanel<ChangeNamePanel> {
 public:
  void Show() override {
    inputField.SetText("");  // The last input may have become his name by now.
    SinglePanel::Show();
  }

 private:
  void OnRandBtnClick() {
    NetManager& service = *NetManager::_instance;
    service.sexIndex = Player().sexIndex;
    inputField.SetText(service.RandomName());
  }
  void OnBtnClick() {
    const std::string& name = inputField.GetText();
    if (IsBlank(name)) return MessageManger::Show("请点击输入框输入姓名");
    if (LengthOf(name) > 6) return MessageManger::Show("输入的名字不能超过六个字");
    if (Model().Awaits<TosModifyUserInfo>()) return;  // another name would cost a second card
    Model().CTosModifyUserInfo(VQMODIFYUSERINFOTYPE_NAME, name, 0, Renamed::Player);
  }

  Input inputField{this, "InputField", &ChangeNamePanel::OnBtnClick, "输入新的姓名"};
  Button randomBtn{this, "randomBtn", &ChangeNamePanel::OnRandBtnClick, "随机"};
  Button sureBtn{this, "Button", &ChangeNamePanel::OnBtnClick, "确定"};
};

// The panel where the player changes his sex: male, female or neither.
class ChanggeSexPanel final : public SinglePanel<ChanggeSexPanel> {
 public:
  void Show() override {
    index = Player().sexIndex == 0 ? 1 : 0;
    SinglePanel::Show();
  }
  void UpdateShow() override {
    constexpr const char* names[] = {"男", "女", "性别不可描述"};
    text.SetText(names[index]);
    photo.SetPicture(Portrait::OfSex(index));
  }

 private:
  void OnRandBtnClick() {
    do index = (index + 1) % 3;
    while (index == Player().sexIndex);
    UpdateShow();
  }
  void OnBtnClick() {
    if (Model().Awaits<TosModifyUserInfo>()) return;  // the other sex would cost a second pill
    Model().CTosModifyUserInfo(VQMODIFYUSERINFOTYPE_HEAD, "", index, Renamed::Player);
  }

  Image photo{this, "Image"};
  Label text{this, "Text"};
  Button randomBtn{this, "randomBtn", &ChanggeSexPanel::OnRandBtnClick, "更换"};
  Button sureBtn{this, "Button", &ChanggeSexPanel::OnBtnClick, "服下阴阳丹"};

  int index = 0;
};

}  // namespace

// The server has changed the player's name or sex (`type` says which), or the name of his palace.
void LogicModel::STocModifyUserInfo(const TocModifyUserInfo& reply) {
  MyUiManger::CloseBtnClick("FaZhiPanel");  // the dialog in which the player names his palace
  if (!reply.bSuccess) return;
  if (reply.otherType == Renamed::Dojo) return MessageManger::Show("修改成功！");
  if (reply.type == VQMODIFYUSERINFOTYPE_HEAD) {  // the head depends on the sex
    MyUiManger::CloseBtnClick("ChangeSex");
    return MessageManger::Show("修改性别成功");
  }
  if (!reply.name.empty()) PlayerInfoForSocket::_instance->playerName = reply.name;
  Notifier::Notify(PlayerChange::Title);
  MyUiManger::CloseBtnClick("ChangeName");
  MessageManger::Show("修改名字成功");
}

// Two items let the player change his name and his sex. Using one of them opens its panel.
void RegisterIdentity() {
  MyLauncher::Add<ChangeNamePanel>("ChangeName", "改名");
  MyLauncher::Add<ChanggeSexPanel>("ChangeSex", "改变性别");
  const auto open = [](const char* panel) {
    return [panel](const auto&) {
      MyLauncher::Show(panel);
      return ItemUsed::Done;
    };
  };
  OnItemUse(InfoType::ChangeName, open("ChangeName"));
  OnItemUse(InfoType::ChangeSex, open("ChangeSex"));
}
