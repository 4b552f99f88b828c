#include "player/records/MailData.h"

// Takes over a mail from the server, with the items that are attached to it.
void MailData::SetData(const GameServerMessage::MailInfo& info) {
  index = info.index;
  title = info.title;
  content = info.content;
  cmdState = info.state;
  itemInfos = info.items;
  expireTime = info.invalidTime;
  createTime = info.createTime;
  inventoryIDs.clear();
  inventoryNums.clear();
  for (const auto& item : itemInfos) {
    inventoryIDs.push_back(item.id);
    inventoryNums.push_back(item.count);
  }
}

int MailData::CompareTo(const MailData& other) const {
  return (expireTime < other.expireTime) - (expireTime > other.expireTime);
}
