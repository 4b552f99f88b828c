#pragma once

#include <string>
#include <vector>

#include "protocol/dungeon.h"

struct MailData {
  int index = 0, orderIndex = 0;
  std::string title, content;
  bool isOfAccount = false;  // from the account service, not from the game server
  int state = 0;             // of such a mail: above 1 when its items are taken
  std::vector<int> inventoryIDs, inventoryNums;
  int expireTime = 0, createTime = 0;
  std::vector<GameServerMessage::ItemInfo> itemInfos;
  GameServerMessage::CmdMailStateType cmdState{};

  void SetData(const GameServerMessage::MailInfo& info);
  int CompareTo(const MailData& other) const;  // the one that stays longest comes first
};
