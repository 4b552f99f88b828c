#pragma once

#include <cstdint>
#include <string>

// Private chats, which only the device keeps.

struct PrivateTalk {
  int actorID = 0;  // whom the player talks with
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

  // Sorts the latest writer to the front.
  int CompareTo(const PrivateTalkPhotoInfo& other) const {
    return (lastSendTime < other.lastSendTime) - (lastSendTime > other.lastSendTime);
  }
};

// One ingredient of what the refining furnace has made.
struct WuXingLianDanLocalInfo {
  std::string InventoryName;
  uint32_t count = 0;
};
