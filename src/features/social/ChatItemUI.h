#pragma once

#include "features/social/chats.h"
#include "ui/Widgets.h"

// A chat message with the name and the portrait of the player who has written it. A tap on the
// portrait opens his profile. The message can contain a link.
class ChatItemUI final : public Component {
 public:
  // If isPlain is true, the message is shown without its writer's title, and a request for help
  // without its link.
  void SetInfo(const ChatChannel::Line& line, bool isPlain);

 private:
  void OnBtnClick();
  void OnClickBtnClick();

  // The player's own messages are on the right, those of others on the left.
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
