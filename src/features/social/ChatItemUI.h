#pragma once

#include "features/social/chats.h"
#include "ui/Widgets.h"

// One line of a chat: who says what. His portrait opens his profile, and the line may have a link.
class ChatItemUI final : public Component {
 public:
  // The tabs of the chat window show calls as plain text, and no titles.
  void SetInfo(const ChatChannel::Line& line, bool isPlain);

 private:
  void OnBtnClick();
  void OnClickBtnClick();

  // Others stand on the left, the player on the right.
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
