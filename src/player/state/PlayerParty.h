#pragma once

#include <vector>

#include "player/state/Dictionary.h"

class CharacterData;
struct LearnedSkillDataPerChar;
struct TianJiZhiZhengInfo;

namespace GameServerMessage {
struct TianJiCharData;
}

// The player's characters.
struct PlayerParty {
  Records<int, CharacterData> characterData;     // by hero id; 101 is the main character
  Dictionary<int, int> characterDataIndexForId;  // hero ids by the server's id of the character
  // The main character, and the partners at the places 2 and 3 of the line-up for fights.
  Shared<CharacterData> character01, character02, character03;
  std::vector<int> chuZhanChars;  // hero ids of the characters that fight

  Records<int, LearnedSkillDataPerChar> learnedSkillDataPerChar;
  int normalAttackSkillID = 1;

  // The golden-core gate (TianJi), a tower, and the characters whom the player is choosing for it
  Shared<TianJiZhiZhengInfo> tianJiZhiZhengInfo;
  Records<int, GameServerMessage::TianJiCharData> chosenDataDic;
};
