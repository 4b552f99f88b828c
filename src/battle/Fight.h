#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Shared.h"

class CharacterData;
class CsvManager;
class Dice;
struct CombatPoint;

enum class CombatManner : int32_t {
  Normal,
  FightBoss,
  Fuben,
  DuorenFuben,
  Challenge,
  Pk,
  MenpaiDiweiPk,
  SelfBoss,
  ChuansongMap,
  ChangeMap,
  TianjiZhizheng,
  TiaoZhanNpc,
  TiaoZhanServerNpc,
  RoomYiJiFuben,
  WuJinShiLian,
  FengShenBang
};

enum class CombatSpecialManner : int32_t { Normal, SelfBoss, WorldBoss, Zhuzai };

struct FightingPlayer {
  std::string name, icon;  // the main character's
  int32_t level = 1;       // the main character's
  int32_t jingjieLevel = 1;
  int64_t jingjieCurrentXiuwei{};
  int32_t nianling{}, mapID{};
  int32_t addHuihe{};  // rounds in addition to the usual 30
  int32_t eyunFlag{};  // 1: misfortune, the party always attacks with its lowest strength
  int32_t normalAttackSkillID = 1;
  std::vector<int32_t> bodySkillIDs;  // skills of his dharma bodies, which are cast last
};

// The input for computing a fight.
struct Fight {
  const CsvManager& tables;
  Dice& dice;
  FightingPlayer player;
  std::vector<Shared<CharacterData>> party;  // at positions 1 to 3
  const CombatPoint* combatPoint{};          // its monsters stand at positions 4 to 6
  // The hit points that a boss has left after earlier fights. 0 means that it is unhurt.
  float bossHp{};
  std::vector<Shared<CharacterData>> rivals;  // characters of another player, instead of monsters
  int32_t mapID{};
  CombatManner combatManner{};
  CombatSpecialManner combatSpecialManner{};
  // If true, the fighters of the last fight continue as they are, and `party` is ignored.
  bool isConitueState{};
};
