/*
 * Lets the player choose a figure, a name and two traits, and sends them to the server as one
 * request. Show starts from the name and gender in LocalCacheData, and ShowHead has to follow each
 * change of sexIndex, so that the picture and NetManager agree with it. A refused name leaves the
 * panel open with the reason in tips.
 */
#include "login/CreateCharacterPanel.h"

#include "config/NetManager.h"
#include "core/typed.h"
#include "login/HintPanel.h"
#include "login/texts.h"
#include "net/LogicModel.h"
#include "player/LocalCacheData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/welfare.h"

void CreateCharacterPanel::OnCreate() {
  nameInput.OnChange({this, [this] { ShowTpis(""); }});
}

void CreateCharacterPanel::Show() {
  if (!LocalCacheData::nickName.empty()) nameInput.SetText(LocalCacheData::nickName);
  sexIndex = LocalCacheData::gender;
  ShowHead();
  SinglePanel::Show();
}

void CreateCharacterPanel::ShowTpis(const std::string& text) {
  tips.SetText(text);
}

void CreateCharacterPanel::ShowHead() {
  constexpr const char* heads[] = {"figure nan_1", "figure nv_1", "figure dramanv001"};
  NetManager::_instance->sexIndex = sexIndex;
  // sexIndex has to be 0, 1 or 2, because heads has three pictures.
  headSprite.SetPicture(heads[sexIndex]);
}

void CreateCharacterPanel::OnChanggeSexBtnClick() {
  // Goes round the three figures: 0, 1, 2 and then 0 again.
  sexIndex = (sexIndex + 1) % 3;
  ShowHead();
}

void CreateCharacterPanel::OnRndBtnClick() {
  nameInput.SetText(NetManager::_instance->RandomName());
  ShowTpis("");
}

// Creates the character, if his name is valid.
void CreateCharacterPanel::OnStartBtnClick() {
  const auto refuse = [this](const std::string& reason, const std::string& stars) {
    ShowTpis(stars + reason + stars);
    HintPanel::Show(reason);
  };
  constexpr size_t longestName = 6;
  const std::string& name = nameInput.GetText();
  // The first check that fails ends the method, so just one reason is shown.
  if (IsBlank(name)) return refuse("请点击输入框输入姓名", "★★★");
  if (LengthOf(name) > longestName) return refuse("输入的名字不能超过六个字", "★★★");
  if (!NetManager::_instance->CheckStringMingan(name).empty())
    return refuse("名字中包含敏感字请重新输入", "");

  LogicModel& model = *LogicModel::Instance;
  if (model.Awaits<GameServerMessage::TosSetChar>()) return;  // he has tapped twice
  // In this message, the last two choices are counted from 1.
  model
      .CTosSet(PlayerInfoForSocket::_instance->userID, sexIndex, name, xingge.Chosen() + 1,
               likeChar.Chosen() + 1)
      .ShowWait();
}
