#pragma once

#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

namespace GameServerMessage {
struct FriendInfo;
}  // namespace GameServerMessage

// What the client knows about another player. Fields that keep their default values aren't shown.
struct OtherPlayer {
  int actorID = 0;
  // The player's server and id, such as "12_3004"; empty for players of the same server.
  std::string actorKey;
  std::string name;
  int level = 0, sex = 0, costume = 0;
  int realm = -1;  // the number of his realm of cultivation
  int sect = 0, vip = 0, chivalry = 0;
};

// Shows another player, with up to two buttons. A tap opens his profile:
//
//   Rows<PlayerLine> friends{this, "list"};
//   friends.Fill(infos, [this](PlayerLine& line, const FriendInfo& info) {
//     line.ShowFriend(info);
//     line.SetNote("亲密度：120");
//     line.SetButton(1, "帮助", {this, [this, id = info.actorID] { Help(id); }});
//   });
class PlayerLine : public Component {
 public:
  void Show(const OtherPlayer& other);
  void ShowFriend(const GameServerMessage::FriendInfo& info);
  void ShowVacant(const std::string& text = "虚位以待");
  // Call these functions after Show, ShowFriend or ShowVacant, which reset what they set.
  void SetSubtitle(const std::string& text) const { SetLine(sectText, text); }
  void SetNote(const std::string& text) const { SetLine(noteText, text); }
  // Shows button 1 or 2. If `isReady` is false, the button is pale, but a tap still calls `onTap`.
  void SetButton(int number, const std::string& caption, Callback<> onTap, bool isReady = true);

 private:
  // Sets the text of a line. An empty line is hidden, so that the other lines are centred.
  static void SetLine(const Label& line, const std::string& text) {
    line.SetText(text);
    line.SetActive(!text.empty());
  }
  void Clear();
  void OnTap();
  void OnButton(int number) { taps.at(number - 1)(); }

  OwnLook look{this, "PlayerLine"};
  Button line{this, "PlayerLine", &PlayerLine::OnTap};
  Image icon{this, "PlayerLine/icon"};
  Image frame{this, "PlayerLine/frame"};  // the frame of immortals
  Label vipText{this, "PlayerLine/vip/Text"};
  Image vip{this, "PlayerLine/vip"};
  Image chivalry{this, "PlayerLine/chivalry"};
  Label nameText{this, "PlayerLine/texts/nameText"};
  Label sectText{this, "PlayerLine/texts/sectText"};
  Label noteText{this, "PlayerLine/texts/noteText"};
  Many<Button> buttons{this, "PlayerLine/keys/key1", {"", ""}, &PlayerLine::OnButton};

  int actorID = 0;
  std::array<Callback<>, 2> taps;
};
