#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/skills.h"
#include "player/state/Find.h"
#include "spare/localdb/localplaces.h"

// Computes the stats and skills of characters on the device. The server computes them now, so only
// the offline version of the game uses some of this code.

using enum BattleInfoType;

namespace {

constexpr int notEquipped = -1;  // the place of a skill that isn't used in fights

// Evolutions and rebirths make a partner grow faster. Returns how many times faster.
float GrowthFactor(int evolutions, int rebirths) {
  // The growth from the evolutions since the last rebirth, of which there are nine at most.
  constexpr int mostEvolutions = 9;
  constexpr float growth[mostEvolutions + 1] = {0,    0.1f, 0.2f, 0.4f, 0.6f,
                                                0.9f, 1.2f, 1.6f, 2.2f, 3};
  int sinceRebirth = evolutions - mostEvolutions * rebirths;
  if (sinceRebirth < 0) sinceRebirth = evolutions;
  const bool isKnown = sinceRebirth >= 0 && sinceRebirth <= mostEvolutions;
  const int ofRebirths = rebirths + (evolutions >= mostEvolutions ? 3 * rebirths : 0);
  return (isKnown ? growth[sinceRebirth] : 0) + float(ofRebirths + 1);
}

// Adds what a partner gains by his level, his growth and his rebirths.
void AddPartnerStats(CharacterData& partner) {
  const int level = partner.lv, rebirths = partner.zhuanshengLv;
  const CharacterLocalInfo& hero = *partner.config;
  const float factor = GrowthFactor(partner.jinhuaLv, rebirths);
  const auto grown = [&](int base) { return factor * float(base) * float(level); };
  BattleProperty& stats = partner.battleProperty;
  stats._atkMin += grown(hero.attack) * 0.75f;
  stats._atkMax += grown(hero.attack) * 1.25f;
  stats._crdt += grown(hero.defence);
  stats._hpMax += grown(hero.hp);
  stats._magicMax += grown(hero.magic);

  const int percent = 100 + 20 * rebirths;
  for (auto [type, value] :
       {std::pair(Str, hero._str), std::pair(Agi, hero._agi), std::pair(Int, hero._int),
        std::pair(Con, hero._con), std::pair(Jinm, hero._jingmai), std::pair(Gangq, hero._gangqi)})
    partner.ChangeCharacterPro(type, value * level * percent / 100);
  if (rebirths == 1)
    for (auto [type, value] : {std::pair(CritRate, 50), std::pair(HitRate, 100),
                               std::pair(DamageDeepen, 100), std::pair(CritDamageUp, 150)})
      partner.ChangeCharacterPro(type, value);
}

}  // namespace

// Gives the player a new hero at level 1. Returns false if he has this hero already.
bool PlayerInfoForSocket::ActiveCharacter(int id) {
  if (characterData.contains(id)) {
    MessageManger::Show("无法重复激活");
    return false;
  }
  auto character = std::make_shared<CharacterData>();
  character->id = id;
  character->lv = 1;
  character->InitLevelData();
  character->job = character->config->job;
  character->InitEquipedSkill();
  character->HuobanJihuoLearnSkill();
  character->tianjiHp = 100;
  character->UpdateCharacterProPerty();
  characterData[id] = character;
  Notifier::Notify(PlayerChange::Characters);
  return true;
}

// Computes the character's stats anew, and shows the player which of them have changed.
void CharacterData::UpdateCharacterProPerty() {
  const auto before = SaveCharacterProInfo(battleProperty);
  ResetProNums();
  equipSuitDic.clear();
  AddLevelStats();
  if (IsMainCharacter()) {
    const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
    AddRealmStats(player.level, player.jingjieLevel);
  }
  battleProperty.SaveInitCombatCharacterData();
  battleProperty._hp = battleProperty._hpMax;
  battleProperty._magic = battleProperty._magicMax;
  ShowChanges(before, ToolManager::BattleProToString);
  Notifier::Notify(PlayerChange::Combat);
}

void CharacterData::ResetProNums() {
  battleProperty.ResetProNums();
  abilityList.clear();
  for (auto [line, row] : Tables().skillPosTypeData) row->addlevelCharDic[id] = 0;
}

int32_t SkillPosTypeData::getaddlevelCharDicNum() const {
  int32_t sum = 0;
  for (auto [character, levels] : addlevelCharDic) sum += levels;
  return sum;
}

// Sets the stats that the character has at his level. Partners also get those of their growth.
void CharacterData::AddLevelStats() {
  const UpGradeData& level = Tables().upGradeData[lv];
  BattleProperty& stats = battleProperty;
  stats._atkMin = float(level.atk) * 0.75f;
  stats._atkMax = float(level.atk) * 1.25f;
  stats._crdt = float(level.crdt);
  stats._hpMax = float(level.hpMax);
  stats._magicMax = float(level.magicMax);
  if (!IsMainCharacter()) AddPartnerStats(*this);
}

// Adds what the main character gains by his cultivation level and by his realm (jingjie).
void CharacterData::AddRealmStats(int level, int jingjieLevel) {
  if (level > 1) {
    const XiuweiData& row = Tables().xiuweiData[level];
    for (auto [type, value] : {std::pair(Str, row._str), std::pair(Agi, row._agi),
                               std::pair(Int, row._int), std::pair(Con, row._con)})
      ChangeCharacterPro(type, value);
  }
  for (BattleInfoType type : {Str, Agi, Int, Con, Jinm})
    ChangeCharacterPro(type, 50 * (jingjieLevel - 1));
  for (int type = int(XuanyunKangxing); type <= int(JinfaKangxing); ++type)
    ChangeCharacterPro(BattleInfoType(type), 2 * (jingjieLevel - 1));
}

Dictionary<BattleInfoType, float> CharacterData::SaveCharacterProInfo(
    const BattleProperty& property) const {
  Dictionary<BattleInfoType, float> stats;
  // The first and the last attribute of each group that is saved.
  for (auto [first, last] :
       {std::pair(Str, MagicResist), std::pair(HpMax, MediciRelifeUp),
        std::pair(MagicMax, KillExpAdd), std::pair(XuanyunKangxing, JinfaValue),
        std::pair(CoinUp, KillCoinAdd)})
    for (int type = int(first); type <= int(last); ++type)
      stats[BattleInfoType(type)] = property.GetCharacterProValue(BattleInfoType(type));
  return stats;
}

// Shows a toast for each attribute that has changed. If the character's highest hit points or magic
// have changed, his current hit points or magic (tianjiHp and tianjiMp) change by as much.
void CharacterData::ShowChanges(const Dictionary<BattleInfoType, float>& before,
                                std::string (*nameOf)(BattleInfoType)) {
  if (isStartGameJust || !IsMainCharacter()) return;
  for (const auto& [type, value] : SaveCharacterProInfo(battleProperty)) {
    const int change = Truncate(value - before.at(type));
    const std::string name = nameOf(type);
    if (change > 0) MessageManger::Show(fmt::format("{}+{}", name, change));
    if (change < 0) MessageManger::ShowRed(fmt::format("{}{}", name, change));
    if (tianjiHp <= 0) continue;
    if (type == HpMax) tianjiHp = std::max(1.f, tianjiHp + float(change));
    if (type == MagicMax) tianjiMp = std::max(0.f, tianjiMp + float(change));
  }
}

void CharacterData::AddLevel(int num) {
  SetLv(lv + num);
  skillPoint += num;
}

void CharacterData::HuobanJihuoLearnSkill() {
  for (int skill : config->skillPostypeIdArray) LearnSkill(Tables().skillData[skill]);
}

// Notes a learned skill in three places: in the table of skills, in the player's records, which are
// saved, and in the character's own list.
void CharacterData::LearnSkill(const Skill& skill) {
  const int type = skill.skillPosTypeId;
  const SkillPosTypeData& row = Tables().skillPosTypeData[type];
  row.localSkillIdCharDic[id] = skill.id;

  const int key = LearnedSkillKey(id, type);
  auto& record = PlayerInfoForSocket::_instance->learnedSkillDataPerChar[key];
  const int pos = record ? record->pos : notEquipped;
  record = std::make_shared<LearnedSkillDataPerChar>(
      LearnedSkillDataPerChar{.index = key, .skillID = skill.id, .pos = pos});

  auto& learned = learnedSkillList[type];
  learned = std::make_shared<SkillPosTypeData>(row);
  learned->localSkillId = skill.id;
  learned->pos = pos;
  if (pos != notEquipped) EquipSkillItem(pos, learned);
}

// Notes the new place `pos` of the skill that is in this slot.
void CharacterData::NotePos(int slot, int pos) {
  const auto& skill = posSkillItemDic[slot];
  if (!skill) return;
  skill->pos = pos;
  const auto& records = PlayerInfoForSocket::_instance->learnedSkillDataPerChar;
  if (const auto record = Find(records, LearnedSkillKey(id, skill->skillPosTypeId)))
    record->pos = pos;
}

void CharacterData::ChangePosInSkillDic(int pos) {
  if (pos < 2 || pos > equipSkillMax) return;
  std::swap(posSkillItemDic[pos - 1], posSkillItemDic[pos - 2]);
  NotePos(pos - 1, pos - 1);
  NotePos(pos - 2, pos - 2);
}

void CharacterData::ChangePosFromChoosePanel(int pos,
                                             const Shared<SkillPosTypeData>& skillPosItem) {
  if (pos < 1 || pos > equipSkillMax) return;
  NotePos(pos - 1, notEquipped);
  posSkillItemDic[pos - 1] = skillPosItem;
  NotePos(pos - 1, pos - 1);
}
