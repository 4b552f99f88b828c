#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Shared.h"

class CharacterData;
class CsvManager;
class Dice;
struct CombatPoint;

// What a fight starts from.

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

// What a fight has to know of the player, besides his party.
struct FightingPlayer {
  std::string name, icon;  // of the main character
  int32_t level = 1;       // the main character's
  int32_t jingjieLevel = 1;
  int64_t jingjieCurrentXiuwei{};
  int32_t nianling{}, mapID{};
  int32_t addHuihe{};  // rounds that the fight may last beyond 30
  int32_t eyunFlag{};  // 1: misfortune, the party strikes as weakly as it can
  int32_t normalAttackSkillID = 1;
  std::vector<int32_t> bodySkillIDs;  // what his dharma bodies have learned, to be cast last
};

struct Fight {
  const CsvManager& tables;
  Dice& dice;
  FightingPlayer player;
  std::vector<Shared<CharacterData>> party;  // at positions 1 to 3
  const CombatPoint* combatPoint{};          // its monsters stand at positions 4 to 6
  // The hit points that earlier fights have left to the first monster; 0 when it has them all.
  float bossHp{};
  std::vector<Shared<CharacterData>> rivals;  // other players' characters, in the monsters' place
  int32_t mapID{};
  CombatManner combatManner{};
  CombatSpecialManner combatSpecialManner{};
  // The party goes on as the last fight has left it, and the one given here is ignored.
  bool isConitueState{};
};
