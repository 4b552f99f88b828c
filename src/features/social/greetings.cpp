#include "core/ToolManager.h"
#include "features/cultivation/Portrait.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "protocol/welfare.h"
#include "ui/SinglePanel.h"
#include "ui/SpriteAnimation.h"
#include "ui/Typewriter.h"
#include "ui/screen.h"

using GameServerMessage::TocTextInfos;

namespace {

// Shows fireworks and a blessing when the player sends wishes for Qixi, the festival of lovers. He
// and the one who gets them meet on the bridge of magpies.
class ShowLoverPanel final : public SinglePanel<ShowLoverPanel> {
 public:
  void Show() override;
  void UpdateShow() override {}

 private:
  void OnFixedStep(float seconds) override;
  void ShowLovers() const;
  void SetWriteWords(const std::string& str, int charsPerSecond);
  void OnAllScreenBtnClick();

  static constexpr const char* word =
      "祝你我岁岁年年长相守望，\n祝银河两岸鹊桥夜夜有归人，\n"
      "祝红尘万丈不改此情深，\n祝仙路漫漫与卿携手到白头。";

  Image fxImage{this, "fx"};
  Image bg{this, "bg"};
  Label talkText{this, "talkText"};
  Image self{this, "self"};
  Image other{this, "other"};
  Button allscreenBtn{this, "allscreenBtn", &ShowLoverPanel::OnAllScreenBtnClick};

  bool bFxStart = false, writeFinished = true;
  float timerfx = 0;
  Typewriter writer;
};

// Starts the fireworks for lovers. Their blessing follows when the fireworks are over.
void ShowLoverPanel::Show() {
  writer.LeaveTypeWriter();
  talkText.SetText("");
  bg.SetActive(false);
  ShowLovers();
  fxImage.SetActive(true);
  bFxStart = true;
  timerfx = 0;
  auto& anim = *fxImage.Object().Get<SpriteAnimation>();
  anim.Stop();
  anim.Play();
  SinglePanel::Show();
}

// Shows the player before the one to whom he writes, who is of another sex.
void ShowLoverPanel::ShowLovers() const {
  self.SetPicture("lover " + Portrait::LooksOfPlayer());
  const int otherSex = Player().sexIndex == 0 ? 1 : 0;
  const auto partner = Talks::CurrentOrNext();
  other.SetPicture("lover " + (partner ? Portrait::Looks(partner->shizhuangID, partner->sexID)
                                       : Portrait::Looks(/*costume=*/0, otherSex)));
}

// When the fireworks are over, the blessing is written.
void ShowLoverPanel::OnFixedStep(float seconds) {
  constexpr float fxSeconds = 2;
  if (!bFxStart) return;
  timerfx += seconds;
  if (timerfx < fxSeconds) return;
  bFxStart = false;
  fxImage.SetActive(false);
  bg.SetActive(true);
  SetWriteWords(word, /*charsPerSecond=*/5);
}

void ShowLoverPanel::SetWriteWords(const std::string& str, int charsPerSecond) {
  writeFinished = false;
  writer.EnterTypeWriter(talkText, str, {this, [this] { writeFinished = true; }}, charsPerSecond);
}

void ShowLoverPanel::OnAllScreenBtnClick() {
  if (writer.IsTyping()) return writer.Finish();
  if (writeFinished) Hide();
}

// The profile of a player who has written in the chat. Nothing opens this panel yet.
class ChatRoleInfoPanel final : public SinglePanel<ChatRoleInfoPanel> {
 public:
  using Panel::Show;
  void Show(const TocTextInfos& line) {
    info = line;
    Show();
  }
  void UpdateShow() override;

 private:
  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label idText{this, "idText"};
  Label sexText{this, "facts/sexText"};
  Label lvText{this, "facts/lvText"};
  Label powerText{this, "facts/powerText"};
  Label menpaiText{this, "facts/menpaiText"};
  Button chatBtn{this, "keys/chatBtn", "私聊"};
  Button pkBtn{this, "keys/pkBtn", "切磋"};
  Button addBtn{this, "keys/addBtn", "加为好友"};

  TocTextInfos info;
};

// Shows what a chat message tells about its sender.
void ChatRoleInfoPanel::UpdateShow() {
  constexpr const char* sexes[] = {"男", "女", "妖族"};
  icon.SetPicture("head " + PlayerInfoForSocket::GetSexIndexIconName(info.shiZhuangID, info.sexID));
  nameText.SetText(PlayerName(info.sendActorName));
  idText.SetText("ID：{}", info.sendActorID);
  if (info.sexID >= 0 && info.sexID < std::ssize(sexes))
    sexText.SetText("性别：{}", sexes[info.sexID]);
  // A message doesn't contain these values of its sender.
  lvText.SetText("等级：未知");
  powerText.SetText("战力：未知");
  menpaiText.SetText("门派：未知");
}

// The panel with emoji for chat messages. Nothing opens it yet.
class BiaoqingSpriteAssetPanel final : public SinglePanel<BiaoqingSpriteAssetPanel> {
 public:
  void ChanggePosition(int y) const {
    Object().SetPosition({0, Object().GetPlacement().position.y + float(y)});
  }

 private:
  Button closeBtn{this, "tray/closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterGreeting() {
  MyLauncher::Add<ShowLoverPanel>("ShowLoverPanel");
  MyLauncher::Add<ChatRoleInfoPanel>("ChatRoleInfoPanel");
  MyLauncher::Add<BiaoqingSpriteAssetPanel>("BiaoqingSpriteAssetPanel", "表情");
}
