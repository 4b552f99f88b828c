#include "player/records/TianJiZhiZhengInfo.h"

#include "player/PlayerInfoForSocket.h"
#include "protocol/partner.h"

using namespace GameServerMessage;

// Stores the player's progress in the golden-core gate, and the heroes whom he has chosen for it.
void TianJiZhiZhengInfo::SetData(const TocUpdateTianJiZhiZhengInfo& message) {
  index = message.index;
  maxIndex = message.maxIndex;
  data = message.data ? std::make_shared<TianJiZhiZhengData>(*message.data) : nullptr;
  selfAllChars.clear();
  shangzhenChars.clear();
  for (const TianJiZhiZhengCharData& character : message.selfAllChars)
    selfAllChars[character.configID] = std::make_shared<TianJiZhiZhengCharData>(character);

  // The server names the chosen heroes by their index, but here their keys are the hero ids.
  const auto& heroes = PlayerInfoForSocket::_instance->characterDataIndexForId;
  for (int characterIndex : message.shangzhenChars) {
    const auto hero = heroes.find(characterIndex);
    if (hero != heroes.end() && selfAllChars.contains(hero->second))
      shangzhenChars[hero->second] = selfAllChars.at(hero->second);
  }
}
