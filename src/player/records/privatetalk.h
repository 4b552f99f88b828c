#pragma once

#include <cstdint>
#include <string>

// A message of a private chat. It is only saved on the device, not on the server.
struct PrivateTalk {
  int actorID = 0;  // the other player in the chat
  int sendActorID = 0, recvActorID = 0;
  std::string content, sendActorName;
  int shizhuangID = 0, sexID = 0, menpaiID = 0;
  bool bIsNpc = false;
  int sendTime = 0;
};

// Another player with whom the player has a private chat.
struct PrivateTalkPhotoInfo {
  int sendActorID = 0;
  std::string sendActorName;
  int shizhuangID = 0, sexID = 0, menpaiID = 0;
  bool bIsNpc = false;
  int lastSendTime = 0;
  bool bRead = false, bClosed = false, bChosen = false;

  int CompareTo(const PrivateTalkPhotoInfo& other) const {
    return (lastSendTime < other.lastSendTime) - (lastSendTime > other.lastSendTime);
  }
};

// A herb in the player's recipe for an elixir. The device saves it, so that he can repeat it.
struct WuXingLianDanLocalInfo {
  std::string InventoryName;
  uint32_t count = 0;
};
