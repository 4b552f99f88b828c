#pragma once

#include "features/social/chats.h"
#include "ui/Widgets.h"

// A line of a chat with its speaker. A tap on the portrait opens his profile, and the line may have
// a link.
class ChatItemUI final : public Component {
 public:
  // A plain line shows calls as text without a link, and no titles of the speaker.
  void SetInfo(const ChatChannel::Line& line, bool isPlain);

 private:
  void OnBtnClick();
  void OnClickBtnClick();

  // Other players' lines stand on the left, the player's own on the right.
  struct Side {
    Side(ChatItemUI* line, const std::string& name);

    Group group;
    Button btn;
    Image icon, kuang;
    Label nameText;
    Group bg;
    Label contentText;
  };
  Side chatText{this, "chatText"}, chatTextSelf{this, "chatTextSelf"};

  ChatChannel::Line info;
};
