// How the player earns money, experience and ranks in the offline version of the game.
#include "config/NetManager.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/skill.h"
#include "config/vip.h"
#include "core/numbers.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "player/records/skills.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

// Adds up the party's bonuses on coins and experience from fights: rates (Up) and fixed sums (Add).
void PlayerInfoManager::ComputeUpAndAddInCombating() {
  const NetManager& service = *NetManager::_instance;
  coinUpTotal = float(service.totalCoinRate);
  expUpTotal = float(service.totalExpRate);
  coinAddTotal = expAddTotal = 0;
  for (const auto& character : {character01, character02, character03}) {
    if (!character) continue;
    const BattleProperty& stats = character->battleProperty;
    coinUpTotal += stats._coinUp;
    coinAddTotal += stats._killCoinAdd;
    expUpTotal += stats._expUp;
    expAddTotal += stats._killExpAdd;
  }
}

int64_t PlayerInfoManager::AddExp(int64_t exp, bool isTotal, bool isCombating,
                                  const Shared<CharacterData>& character) {
  if (isCombating) {
    ComputeUpAndAddInCombating();
    if (expUpTotal > 0) exp = Truncate<int64_t>(float(exp) * ((expUpTotal + 1000) / 1000));
    if (expAddTotal > 0) exp += Truncate<int64_t>(expAddTotal);
  }
  if (const auto& target = character ? character : character01) exp = target->AddExp(exp, isTotal);
  OnCharacterInfoChanged.Fire(CharacterInfoType::Exp);
  return exp;
}

// Gives the player coins, in fights with the party's bonus. Returns how many he has got.
int64_t PlayerInfoManager::ChangeCoin(int64_t num, bool isComBating) {
  if (isComBating) {
    ComputeUpAndAddInCombating();
    constexpr int whole = 1000;  // coinUpTotal is in thousandths
    num = Truncate<int64_t>(float(num) * ((coinUpTotal + whole) / whole)) +
          Truncate<int64_t>(coinAddTotal);
  }
  coin += num;
  OnPlayerInfoChanged.Fire(InfoType::All);
  return num;
}

void PlayerInfoManager::ChangeDiamond(int num) {
  diamond += num;
  if (num > 0) diamondCost += num;
}

// Adds points towards the next VIP level. Many points can raise it by several levels.
void PlayerInfoManager::AddVipExp(int num) {
  vipExp += num;
  // The game has more VIP levels on iOS than on other devices.
  const int highest = NetManager::severPlatForm == SeverPlatForm::Iphone ? 11 : 8;
  if (vipLv >= highest || vipExp < vipData[vipLv].upexp) return;
  for (auto [lv, row] : vipData) {
    if (row->upexp > vipExp) break;
    vipLv = std::min(lv + 1, highest);
  }
  SetVipData();
}

void PlayerInfoManager::XiuweiAddExp(int num) {
  exp += num;
}

// Raises the player's level if he has enough experience, and gives him the reward for it.
void PlayerInfoManager::XiuweiUpgrade() {
  if (level >= int(xiuweiData.size())) return Tell("已经达到上限，无法再提升");
  const XiuweiData& row = xiuweiData[level];
  if (exp < row.leijiExp) return;
  AddReward(row.inventoryIDs, row.inventoryNums);
  ++level;
  if (character01) character01->UpdateCharacterPro();
}

void PlayerInfoManager::JingJieXiuweiAddExp(int num) {
  jingjieCurrentXiuwei += num;
}

void PlayerInfoManager::JingJieUpGrade() {
  const int needed = jingJieData[jingjieLevel].exp;
  if (jingjieCurrentXiuwei < needed) return;
  jingjieCurrentXiuwei -= needed;
  ++jingjieLevel;
}

void PlayerInfoManager::GongxianAdd(int num) {
  menpaiGongxian += num;
  if (num > 0) menpaiWeiwang += num;
}

void PlayerInfoManager::AddXiaYiValue(int num) {
  xiayiValue += num;
  const XiayiData* row = xiayiData.Find(xiayiLv);  // null above the highest rank
  if (row && xiayiValue >= row->expMax) ++xiayiLv;
}

// Raises the levels of all characters in the party by `num`, up to the highest level.
void PlayerInfoManager::ChangeCharacterLv(int num) {
  constexpr int lastLevel = 180;
  const int highest = std::min(lastLevel, int(upGradeData.size()));  // the table can have fewer
  for (const auto& character : {character01, character02, character03}) {
    if (!character || character->lv >= highest) continue;
    character->AddLevel(std::min(num, highest - character->lv));
    character->UpdateCharacterPro();
  }
  OnCharacterInfoChanged.Fire(CharacterInfoType::Exp);
}

void PlayerInfoManager::ComputTotalPower() {
  power = 0;
  for (const auto& character : {character01, character02, character03})
    if (character) power += character->GetOverAllPower();
}

bool PlayerInfoManager::SetChengHaoActive(int id) {
  const auto title = chenghaoItem.find(id);
  if (title == chenghaoItem.end()) return false;
  title->second->isActive = true;
  Tell("称号 " + title->second->chenghaoData->name + " 激活成功");
  return true;
}

void PlayerInfoManager::DealShizhuang(int logicId) {
  if (logicId == -1) equipShizhuangIndex = 0;
  if (logicId == 1) equipShizhuangIndex = 1;
  if (logicId == 0) shizhuangActive = 1;
  if (character01) character01->UpdateCharacterPro();
}

// Gives the player a new hero at level 1. Returns false if he has this hero already.
bool PlayerInfoManager::ActiveCharacter(int id) {
  if (characterData.contains(id)) {
    Tell("无法重复激活");
    return false;
  }
  const CharacterLocalInfo& row = characterLocalInfo[id];
  auto character = std::make_shared<CharacterData>();
  character->id = id;
  character->lv = 1;
  character->InitLevelData();
  character->job = row.job;
  character->InitEquipedSkill();
  character->UpdateCharacterPro();
  // His hit points in the tower Tianji. If the tables give him none, he would be dead there.
  constexpr float leastHp = 100;
  const float fullHp = character->battleProperty._hpMax;
  character->tianjiHp = fullHp > 0 ? fullHp : leastHp;
  character->SetStartGameJustEquipOnFinished();
  characterData[id] = character;
  return true;
}

// An older version could teach the main character a partner's skill. If so, resets all his skills.
void PlayerInfoManager::YiwangJinengChuliHuobanBug() {
  for (const auto& [key, record] : learnedSkillDataPerChar) {
    if (HeroOfLearnedSkill(key) != CharacterData::mainCharacter) continue;
    const Skill* skill = skillData.Find(record->skillID);
    const SkillPosTypeData* type = skill ? skillPosTypeData.Find(skill->skillPosTypeId) : nullptr;
    if (type && type->skillPosItemType == SkillPosItemType::HuobanSkill)
      return characterData.at(CharacterData::mainCharacter)->ChongzhiSkillPoint();
  }
}
