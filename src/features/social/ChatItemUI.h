#pragma once

#include "features/social/chatlinks.h"
#include "features/social/chats.h"
#include "ui/Widgets.h"

// A chat message with its writer's name and portrait. A tap opens his profile.
class ChatItemUI final : public Component {
 public:
  void SetInfo(const ChatChannel::Line& line, bool isPlain);

 private:
  // In a window of another size, the letters have slightly different widths.
  void OnSecond() override { FitBubble(); }
  void FitBubble();
  void OnBtnClick();
  void OnClickBtnClick() { FollowLink(*info); }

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
