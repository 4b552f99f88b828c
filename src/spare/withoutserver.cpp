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
#include "rules/breakthrough.h"
#include "spare/localdb/localplaces.h"

// Computes characters' stats and skills on the device, for the offline version of the game.

using enum BattleInfoType;

namespace {

constexpr int notEquipped = -1;  // the place of a skill that isn't used in fights
constexpr float weakestHit = 0.75f, strongestHit = 1.25f;  // as shares of the attack

float GainOfEvolutions(int count) {
  constexpr float gains[] = {0, 0.1f, 0.2f, 0.4f, 0.6f, 0.9f, 1.2f, 1.6f, 2.2f, 3};
  return count >= 0 && count < std::ssize(gains) ? gains[count] : 0;
}

// Returns by which factor a partner's evolutions and rebirths raise his stats. He should evolve
// nine times before each rebirth. It brings 1, and he keeps the gain of these nine, which is 3. For
// example, the factor after 12 evolutions and 1 rebirth is 1 + 1 + 3 + 0.4 for the last three.
float GrowthFactor(int evolutions, int rebirths) {
  constexpr int beforeRebirth = 9;
  const bool wasRebornTooEarly = evolutions < beforeRebirth * rebirths;
  const int latest = wasRebornTooEarly ? evolutions : evolutions - beforeRebirth * rebirths;
  const float kept = evolutions < beforeRebirth ? 0 : GainOfEvolutions(beforeRebirth);
  return GainOfEvolutions(latest) + (1 + float(rebirths) + kept * float(rebirths));
}

void AddBonusOfRebirth(CharacterData& partner) {
  partner.ChangeCharacterPro(CritRate, 50);
  partner.ChangeCharacterPro(HitRate, 100);
  partner.ChangeCharacterPro(DamageDeepen, 100);  // 10 %
  partner.ChangeCharacterPro(CritDamageUp, 150);  // 15 %
}

// Adds what a partner gains by his level, his growth and his rebirths.
void AddPartnerStats(CharacterData& partner) {
  const int level = partner.lv, rebirths = partner.zhuanshengLv;
  const CharacterLocalInfo& hero = *partner.config;
  const float factor = GrowthFactor(partner.jinhuaLv, rebirths);
  const auto grown = [&](int base) { return factor * float(base) * float(level); };
  partner.battleProperty._atkMin += grown(hero.attack) * weakestHit;
  partner.battleProperty._atkMax += grown(hero.attack) * strongestHit;
  partner.battleProperty._crdt += grown(hero.defence);
  partner.battleProperty._hpMax += grown(hero.hp);
  partner.battleProperty._magicMax += grown(hero.magic);
  const int percent = 100 + 20 * rebirths;  // each rebirth adds 20 %
  for (auto [type, value] :
       {std::pair(Str, hero._str), std::pair(Agi, hero._agi), std::pair(Int, hero._int),
        std::pair(Con, hero._con), std::pair(Jinm, hero._jingmai), std::pair(Gangq, hero._gangqi)})
    partner.ChangeCharacterPro(type, value * level * percent / 100);
  // A second rebirth would end this bonus, but the offline version of the game has only one.
  if (rebirths == 1) AddBonusOfRebirth(partner);
}

// In the tower Tianji wounds don't heal, so a character has other hit points and magic there
// (tianjiHp, tianjiMp). If his highest ones change, these change by as much, unless he has fallen.
void AdjustInTower(CharacterData& character, BattleInfoType type, int change) {
  if (character.tianjiHp <= 0) return;
  if (type == HpMax) character.tianjiHp = std::max(1.f, character.tianjiHp + float(change));
  if (type == MagicMax) character.tianjiMp = std::max(0.f, character.tianjiMp + float(change));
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
  character->tianjiHp = 100;  // in the tower Tianji, where he would be dead with 0
  character->UpdateCharacterProPerty();
  characterData[id] = character;
  Notifier::Notify(PlayerChange::Characters);
  return true;
}

// Computes the character's stats from his level, growth and realm, and heals him. Shows which stats
// have changed. Equipment doesn't count: this is for manual tests and new heroes, who wear none.
void CharacterData::UpdateCharacterProPerty() {
  const auto before = SaveCharacterProInfo(battleProperty);
  ResetProNums();
  equipSuitDic.clear();  // the sets among his equipment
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
  battleProperty._atkMin = float(level.atk) * weakestHit;
  battleProperty._atkMax = float(level.atk) * strongestHit;
  battleProperty._crdt = float(level.crdt);
  battleProperty._hpMax = float(level.hpMax);
  battleProperty._magicMax = float(level.magicMax);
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
  const int steps = jingjieLevel - 1;
  for (BattleInfoType type : {Str, Agi, Int, Con, Jinm})
    ChangeCharacterPro(type, attributesPerRealm * steps);
  for (int type = int(XuanyunKangxing); type <= int(JinfaKangxing); ++type)  // all resistances
    ChangeCharacterPro(BattleInfoType(type), resistancePerRealm * steps);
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

// Passes on how the main character's attributes differ from those `before`: to the player, by
// toasts, and to the tower Tianji, where the character has hit points and magic of his own.
void CharacterData::ShowChanges(const Dictionary<BattleInfoType, float>& before,
                                std::string (*nameOf)(BattleInfoType)) {
  if (isStartGameJust || !IsMainCharacter()) return;
  for (const auto& [type, value] : SaveCharacterProInfo(battleProperty)) {
    const int change = Truncate(value - before.at(type));
    const std::string name = nameOf(type);
    if (change > 0) MessageManger::Show(fmt::format("{}+{}", name, change));
    if (change < 0) MessageManger::ShowRed(fmt::format("{}{}", name, change));
    AdjustInTower(*this, type, change);
  }
}

void CharacterData::AddLevel(int num) {
  SetLv(lv + num);
  skillPoint += num;
}

void CharacterData::HuobanJihuoLearnSkill() {
  for (int skill : config->skillPostypeIdArray) LearnSkill(Tables().skillData[skill]);
}

// Notes a learned skill in three places: the table knows who has which level of it, the player's
// record keeps its slot among the equipped skills, and pages and fights read the character's list.
void CharacterData::LearnSkill(const Skill& skill) {
  const int type = skill.skillPosTypeId;
  const SkillPosTypeData& row = Tables().skillPosTypeData[type];
  row.localSkillIdCharDic[id] = skill.id;  // a mutable field of the row
  const int key = LearnedSkillKey(id, type);
  auto& record = PlayerInfoForSocket::_instance->learnedSkillDataPerChar[key];
  const int pos = record ? record->pos : notEquipped;  // a new level stays in the same slot
  record = std::make_shared<LearnedSkillDataPerChar>(
      LearnedSkillDataPerChar{.index = key, .skillID = skill.id, .pos = pos});

  auto& learned = learnedSkillList[type];
  learned = std::make_shared<SkillPosTypeData>(row);
  learned->localSkillId = skill.id;
  learned->pos = pos;
  if (pos != notEquipped) EquipSkillItem(pos, learned);
}

// A skill and its saved record also know in which slot it is. Sets this for the skill in `slot`.
// `pos` is the same number, or notEquipped if the skill is about to leave the slot.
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

void CharacterData::ChangePosFromChoosePanel(int pos, const Shared<SkillPosTypeData>& skill) {
  if (pos < 1 || pos > equipSkillMax) return;
  NotePos(pos - 1, notEquipped);
  posSkillItemDic[pos - 1] = skill;
  NotePos(pos - 1, pos - 1);
}
