#pragma once

#include <vector>

#include "player/state/Dictionary.h"

class CharacterData;
struct LearnedSkillDataPerChar;
struct TianJiZhiZhengInfo;

namespace GameServerMessage {
struct TianJiCharData;
}

// The characters that the player leads.
struct PlayerParty {
  Records<int, CharacterData> characterData;     // by hero id; 101 is the main character
  Dictionary<int, int> characterDataIndexForId;  // the server's index to the hero id
  // The main character, and the partners at positions 2 and 3.
  Shared<CharacterData> character01, character02, character03;
  std::vector<int> chuZhanChars;  // hero ids of those who fight

  Records<int, LearnedSkillDataPerChar> learnedSkillDataPerChar;
  int normalAttackSkillID = 1;

  // The golden-core gate, and by server index the line-up that the player is choosing for it.
  Shared<TianJiZhiZhengInfo> tianJiZhiZhengInfo;
  Records<int, GameServerMessage::TianJiCharData> chosenDataDic;
};
