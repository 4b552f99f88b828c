#include "battle/CombatInfo.h"

#include "battle/CombatCharacter.h"
#include "battle/sides.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"

// Takes over a fighter from a fight that the server has computed: a hero, or a monster.
void CharData::SetServerInfo(const GameServerMessage::CharData& data) {
  id = data.id;
  level = data.level;
  name = ToolManager::GetUTF8Str(data.name);
  if (data.isPlayer) {
    SetHeroInfo(data);
  } else if (const Monster* monster = CsvManager::_instance->monster.Find(id)) {
    MonsterInit(*monster);
  } else {
    charType = monsterCharType;
    Log::Warning("there is no monster {} in the tables", id);
  }
  hpMax = data.hpMax;
  hp = data.hp;
}

// Completes a fighter who is a player's main character or his partner.
void CharData::SetHeroInfo(const GameServerMessage::CharData& data) {
  magicMax = data.magicMax;
  magic = data.magic;
  xianyuan = float(data.xianyuan);
  xianyuanMax = float(data.xianyuanMax);
  if (id == CharacterData::mainCharacter) {
    // The server sends the costume (shizhuang) and the sex only of other players.
    const bool isOtherPlayer = data.shizhuangID >= 0;
    combatIcon = isOtherPlayer
                     ? PlayerInfoForSocket::GetSexIndexIconName(data.shizhuangID, data.sex)
                     : PlayerInfoForSocket::_instance->GetPlayerIconName();
  } else if (const auto* hero = CsvManager::_instance->characterLocalInfo.Find(id)) {
    name = hero->name;
    combatIcon = hero->combatIcon;
  }
}

// Copies what the replay shows of a monster from the table of monsters.
void CharData::MonsterInit(const Monster& monster) {
  constexpr float magicOfMonsters = 10000;  // of all of them, so the table has no column for it
  id = monster.mosterID;
  level = monster.monsterLv;
  name = monster.name;
  hpMax = hp = monster.hp;
  magicMax = magic = magicOfMonsters;
  combatIcon = monster.spriteName;
  charType = monsterCharType;
  monsterType = monster.type;
  jingJieLv = monster.jingjieLv;
  xianyuan = xianyuanMax = float(monster.xianyuan);
}

void CharData::SetCombatCharacterToCharData(const CombatCharacter& character) {
  const BattleProperty& stats = character.battleProperty;
  if (character.monster) {
    // Like the server's records, this one shows a monster's values from the table. Only its hit
    // points can be fewer, because bosses stay wounded.
    MonsterInit(*character.monster);
    hp = stats._hp;
    return;
  }
  id = character.id;
  level = character.level;
  jingJieLv = character.jingJieLv;
  name = character.name;
  hpMax = stats._hpMax;
  hp = stats._hp;
  magicMax = stats._magicMax;
  magic = stats._magic;
  xianyuanMax = stats.xianyuanliMax;
  xianyuan = stats.xianyuanli;
  combatIcon = character.headIcon;
}

// Records a step of a fight. Fields that begin with s belong to the attacker, and those with d to
// the target. In their names, zhongdu means what poison has taken, and relife what was recovered.
void RoundInfo::SetInfo(CombatCharacter& attacker, CombatCharacter* target, float damage,
                        CombatReultType result) {
  damageType = result;
  roundNum = attacker.wave;
  skill = attacker.skillCurrent->id;
  sPos = attacker.pos;
  sHp = std::max(0.f, attacker.battleProperty._hp);
  sMp = attacker.battleProperty._magic;
  sXp = attacker.battleProperty.xianyuanli;
  sRelifeHpValue = attacker.relifeHpValue;
  sRelifeMPValue = attacker.relifeMpValue;
  szhongduHp = attacker.zhongduHp;
  szhongduMp = attacker.zhongduMp;
  sBuffs = std::exchange(attacker.buffUpdateInfos, {});
  dFantanValue = attacker.fantandamged;  // what the target has reflected hurts the attacker
  if (!target) return;
  dPos = target->pos;
  dHp = std::max(0.f, target->battleProperty._hp);
  dMp = target->battleProperty._magic;
  dXp = target->battleProperty.xianyuanli;
  dRelifeHpValue = target->relifeHpValue;
  dRelifeMPValue = target->relifeMpValue;
  dzhongduHp = target->zhongduHp;
  dzhongduMp = target->zhongduMp;
  dHPdamged = damage;
  dMPdamged = target->mpDamged;
  dXPdamged = target->xpDamged;
  dBuffs = std::exchange(target->buffUpdateInfos, {});
}

// Takes over a step from the server. Fields with s belong to the attacker, with d to the target.
void RoundInfo::SetServerInfo(const GameServerMessage::RoundInfo& info) {
  damageType = CombatReultType(info.damageType);
  roundNum = info.roundNum;
  actionID = info.actionID;
  skill = info.skill;
  bChuShou = info.bChuShou;
  sPos = info.sPos;
  szhongduHp = float(info.szhongduHp);
  szhongduMp = float(info.szhongduMp);
  sRelifeHpValue = float(info.sRelifeHpValue);
  sRelifeMPValue = float(info.sRelifeMPValue);
  sBuffs = info.sbuffs;
  dPos = info.dPos;
  dFantanValue = float(info.dFantanValue);
  dRelifeHpValue = float(info.dRelifeHpValue);
  dRelifeMPValue = float(info.dRelifeMPValue);
  dHPdamged = info.dHPdamged;
  dMPdamged = float(info.dMPdamged);
  dXPdamged = float(info.dXPdamged);
  sHp = info.sHp;
  sMp = float(info.sMp);
  sXp = float(info.sXp);
  dHp = info.dHp;
  dMp = float(info.dMp);
  dXp = float(info.dXp);
  dzhongduHp = float(info.dzhongduHp);
  dzhongduMp = float(info.dzhongduMp);
  dBuffs = info.dbuffs;
}

// Finds the fighters of this step in the record. Returns false if one is missing.
bool RoundInfo::Init(const CombatInfo& record) {
  attackChar = {.charData = record.At(sPos),
                .hp = sHp,
                .mp = sMp,
                .xianyuan = sXp,
                .pos = sPos,
                .skill = CsvManager::_instance->skillData.Find(skill),
                .wave = roundNum,
                .damaged = dHPdamged};  // the damage that he has done to his target
  // A fighter who loses his turn has no target.
  if (IsLost()) {
    damagedChar = {};
    return bool(attackChar.charData);
  }
  damagedChar = {.charData = record.At(dPos),
                 .hp = dHp,
                 .mp = dMp,
                 .xianyuan = dXp,
                 .pos = dPos,
                 .wave = roundNum};
  return attackChar.charData && damagedChar.charData;
}

// Takes over what a fighter has lost by poison (zhongdu) and recovered (relife) in a round.
void RoundSingleCharInfo::SetServerInfo(const GameServerMessage::RoundSingleCharInfo& info) {
  pos = info.pos;
  zhongduHp = float(info.zhongduHp);
  zhongduMp = float(info.zhongduMp);
  relifeHpValue = float(info.relifeHpValue);
  relifeMPValue = float(info.relifeMPValue);
  buffs = info.dbuffs;
}

RoundAllCharInfo::RoundAllCharInfo(const GameServerMessage::RoundAllCharInfo& info)
    : roundnum(info.roundnum) {
  for (const auto& unit : info.roundStartdataInfos)
    roundStartdataInfos.emplace_back().SetServerInfo(unit);
  for (const auto& unit : info.roundEnddataInfos)
    roundEnddataInfos.emplace_back().SetServerInfo(unit);
}

// Takes over the record of a fight that the server has computed.
void CombatInfo::SerServerInfo(const GameServerMessage::TocFight& fight) {
  IsSuccess = fight.IsSuccess;
  curDmg = fight.curDmg;
  MapID = fight.MapID;
  combatPointID = fight.combatpointID;

  const auto takeSide = [](auto& side, const auto& units) {
    side.clear();
    for (const auto& unit : units)
      side.emplace_back(std::make_shared<CharData>())->SetServerInfo(unit);
  };
  takeSide(selfIDs, fight.selfIDs);
  takeSide(targetIDs, fight.targetIDs);
  isOwn = IsOfPlayer();
  SetRealms();

  infos.clear();
  for (const auto& step : fight.infos) {
    infos.emplace_back().SetServerInfo(step);
    if (infos.back().Init(*this)) continue;
    Log::Warning("a step of a fight names positions {} and {}, where nobody stands", step.sPos,
                 step.dPos);
    infos.pop_back();
  }
  roundAllCharInfos.clear();
  const auto isNobody = [this](const RoundSingleCharInfo& unit) { return !At(unit.pos); };
  for (const auto& each : fight.roundAllCharInfos) {
    RoundAllCharInfo& round = roundAllCharInfos.emplace_back(each);
    std::erase_if(round.roundStartdataInfos, isNobody);
    std::erase_if(round.roundEnddataInfos, isNobody);
  }
}

namespace {

bool IsMainCharacter(const Shared<CharData>& unit) {
  return unit->id == CharacterData::mainCharacter;
}

// Returns whether the fighter is the main character of this client's player.
bool IsThisPlayer(const Shared<CharData>& unit) {
  const PlayerInfoForSocket* player = PlayerInfoForSocket::_instance.Get();
  return player && IsMainCharacter(unit) && unit->name == player->playerName;
}

}  // namespace

// Returns whether the player's own party fights, and not only others whom he watches. A main
// character shows to whom a party belongs. A party without one is always the player's.
bool CombatInfo::IsOfPlayer() const {
  return std::ranges::none_of(selfIDs, IsMainCharacter) ||
         std::ranges::any_of(selfIDs, IsThisPlayer);
}

// The server doesn't send the fighters' realms (jingjie). The client knows only its own player's
// realm, which his partners share. Other players in his team get none.
void CombatInfo::SetRealms() {
  const PlayerInfoForSocket* player = PlayerInfoForSocket::_instance.Get();
  if (!isOwn || !player) return;
  for (const auto& unit : selfIDs)
    if (IsThisPlayer(unit) || !IsMainCharacter(unit)) unit->jingJieLv = player->jingjieLevel;
}

Shared<CharData> CombatInfo::At(int32_t pos) const {
  if (pos < 1 || pos > lastPosition) return nullptr;
  const auto& side = IsOwnSide(pos) ? selfIDs : targetIDs;
  const auto index = size_t((pos - 1) % fightersOfSide);
  return index < side.size() ? side[index] : nullptr;
}
