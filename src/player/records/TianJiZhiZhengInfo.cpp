#include "player/records/TianJiZhiZhengInfo.h"

#include "player/PlayerInfoForSocket.h"
#include "protocol/partner.h"

using namespace GameServerMessage;

// Stores the state of a series of fights. shangzhenChars are the heroes whom the player has chosen
// for it. The server names them by their index, but here their keys are the ids.
void TianJiZhiZhengInfo::SetData(const TocUpdateTianJiZhiZhengInfo& message) {
  index = message.index;
  maxIndex = message.maxIndex;
  data = message.data ? std::make_shared<TianJiZhiZhengData>(*message.data) : nullptr;
  selfAllChars.clear();
  shangzhenChars.clear();
  for (const TianJiZhiZhengCharData& character : message.selfAllChars)
    selfAllChars[character.configID] = std::make_shared<TianJiZhiZhengCharData>(character);

  const auto& heroes = PlayerInfoForSocket::_instance->characterDataIndexForId;
  for (int characterIndex : message.shangzhenChars) {
    const auto hero = heroes.find(characterIndex);
    if (hero != heroes.end() && selfAllChars.contains(hero->second))
      shangzhenChars[hero->second] = selfAllChars.at(hero->second);
  }
}
