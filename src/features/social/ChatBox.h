#pragma once

#include "features/social/ChatItemUI.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

// What stands between a written line and its channel. The checks come in this order.
struct ChatRules {
  int firstMap = 0;               // to have come that far
  bool namesBlockedWord = false;  // says which one it is
  bool opensSects = false;        // some phrases lead to hidden sects
  bool isToAllServers = false;
};

// The latest lines of a channel. The field to say something in it hangs below the box.
class ChatBox : public Component {
 public:
  void ShowInput(bool isShown) { chatInput.SetActive(isShown); }

 protected:
  ChatBox(ChatChannel& channel, bool isPlain, const ChatRules& rules);

 private:
  void OnCreate() override;
  void OnEnable() override { Draw(); }
  void OnChange();
  void Draw();
  void OnSendBtnClick();
  std::string WhyNoTalk() const;

  OwnLook look{this, "ChatBox"};
  Rows<ChatItemUI> lines{this, "ChatBox/parent"};
  Group chatInput{this, "ChatBox/chatInput"};
  Input inputField{this, "ChatBox/chatInput/InputField", &ChatBox::OnSendBtnClick, "说点什么……"};
  Button sendBtn{this, "ChatBox/chatInput/sendBtn", &ChatBox::OnSendBtnClick, "发送",
                 &ChatBox::WhyNoTalk};

  ChatChannel& channel;
  std::vector<ChatChannel::Line> shown;
  bool isPlain;
  ChatRules rules;
  std::string str;  // what was said last
  Delay drawing;
};

// Those of the adventure's screen: the player's own server, all servers, and the calls, which are
// made elsewhere.
class ChatShow final : public ChatBox {
 public:
  ChatShow() : ChatBox(Chats::world, false, {.opensSects = true}) {}
};

class MenPaiChatShow final : public ChatBox {
 public:
  MenPaiChatShow()
      : ChatBox(Chats::allServers, false,
                {.firstMap = 1031,
                 .namesBlockedWord = true,
                 .opensSects = true,
                 .isToAllServers = true}) {}
};

class TeamShow final : public ChatBox {
 public:
  TeamShow() : ChatBox(Chats::calls, false, {}) { ShowInput(false); }
};

// The tabs of the chat window.
class GerenWorldChatShow final : public ChatBox {
 public:
  GerenWorldChatShow() : ChatBox(Chats::worldTab, true, {}) {}
};

class GeRenKuaFuChatShow final : public ChatBox {
 public:
  GeRenKuaFuChatShow()
      : ChatBox(Chats::allServers, true, {.namesBlockedWord = true, .isToAllServers = true}) {}
};
