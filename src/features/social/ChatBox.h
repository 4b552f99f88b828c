#pragma once

#include "features/social/ChatItemUI.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

// The rules for messages in a chat box.
struct ChatRules {
  int firstMap = 0;               // the id of the map that the player must have reached
  bool namesBlockedWord = false;  // whether the toast about a blocked word quotes it
  bool opensSects = false;        // whether secret phrases open hidden sects
  bool isToAllServers = false;
};

// Shows the latest messages of a chat channel, with an input field below them.
class ChatBox : public Component {
 public:
  void ShowInput(bool isShown) { chatInput.SetActive(isShown); }

 protected:
  ChatBox(ChatChannel& channel, bool isPlain, const ChatRules& rules);

 private:
  void OnCreate() override;
  void OnEnable() override { Draw(); }
  void OnChange();
  bool HasArrived() const;
  void OnReconnect();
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
  std::string str;          // the player's last message, which he can't repeat
  bool isOnItsWay = false;  // it hasn't come back from the server yet
  Delay drawing;
};

// The three chat boxes on the adventure panel.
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

// The chat boxes in two tabs of GeRenChatPanel. They are plain, see ChatItemUI::SetInfo.
class GerenWorldChatShow final : public ChatBox {
 public:
  GerenWorldChatShow() : ChatBox(Chats::worldTab, true, {}) {}
};

class GeRenKuaFuChatShow final : public ChatBox {
 public:
  GeRenKuaFuChatShow()
      : ChatBox(Chats::allServers, true, {.namesBlockedWord = true, .isToAllServers = true}) {}
};
