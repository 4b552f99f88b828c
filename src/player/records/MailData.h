#pragma once

#include <string>
#include <vector>

#include "protocol/dungeon.h"

struct MailData {
  int index = 0, orderIndex = 0;
  std::string title, content;
  bool isOfAccount = false;  // from the account service, not from the game server
  int state = 0;             // only for these mails: above 1 if the items were taken
  std::vector<int> inventoryIDs, inventoryNums;
  int expireTime = 0, createTime = 0;
  std::vector<GameServerMessage::ItemInfo> itemInfos;
  GameServerMessage::CmdMailStateType cmdState{};

  void SetData(const GameServerMessage::MailInfo& info);
  int CompareTo(const MailData& other) const;  // the mail that expires last comes first
};
