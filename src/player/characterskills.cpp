#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/state/Find.h"
#include "protocol/role.h"
#include "rules/goods.h"
#include "rules/partneraptitudes.h"
#include "rules/partnergrowth.h"

namespace {

int Draw(int from, int to) {
  return ToolManager::RandomRange(from, to + 1);
}

// Washing changes an aptitude by a random number of steps, up or down. The closer the aptitude is
// to its highest value, the more often it falls. Once it has this value, it never falls again.
// `quality` is its share of the highest value, in 1/10000.
int DrawSteps(int quality) {
  constexpr int highest = 10000;
  if (quality < 1000) return Draw(1, 5);
  if (quality >= highest) return Draw(0, 1);  // the caller doesn't let it rise above this value
  struct Range {
    int belowQuality, chanceToRise, mostUp, mostDown;  // the chance is in 1/1000
  };
  constexpr Range ranges[] = {
      {3000, 700, 4, 3}, {5000, 500, 3, 3}, {7000, 200, 3, 4}, {highest, 50, 2, 5}};
  const Range& range = *std::ranges::find_if(
      ranges, [quality](const Range& each) { return quality < each.belowQuality; });
  const bool rises = Draw(0, 999) < range.chanceToRise;
  return rises ? Draw(0, range.mostUp) : Draw(-range.mostDown, -1);
}

}  // namespace

// --- Skills ---

void CharacterData::EquipSkillItem(int pos, const Shared<SkillPosTypeData>& skillItem) {
  posSkillItemDic[pos] = skillItem;
  Notifier::Notify(PlayerChange::Skills);
}

void CharacterData::TakeOffSkillItem(int pos) {
  posSkillItemDic[pos] = nullptr;
}

void CharacterData::InitEquipedSkill() {
  for (int slot = 0; slot < equipSkillMax; ++slot) TakeOffSkillItem(slot);
}

// Stores a learned skill and the slot in which it is used. All levels of a skill have one typeId.
void CharacterData::Learn(const GameServerMessage::CharLearnedSkillData& skill) {
  const int typeId = Tables().skillData[skill.skillID].skillPosTypeId;
  Shared<SkillPosTypeData> learned = Find(learnedSkillList, typeId);
  if (!learned) learned = std::make_shared<SkillPosTypeData>();
  learned->SetServerInfo(typeId, skill);
  learnedSkillList[typeId] = learned;
  Unseat(typeId);  // the skill may have moved to another slot
  if (skill.pos >= 0 && skill.pos < equipSkillMax) posSkillItemDic[skill.pos] = learned;
}

void CharacterData::Unseat(int skillPosTypeId) {
  for (int slot = 0; slot < equipSkillMax; ++slot) {
    const auto& seated = posSkillItemDic[slot];
    if (seated && seated->skillPosTypeId == skillPosTypeId) TakeOffSkillItem(slot);
  }
}

void CharacterData::RefreshXiulianSkillPointValue() {
  xiulianSkillPointNum = 0;
  for (int typeId : config->xiulianSkillIDArr)
    if (const auto learned = Find(learnedSkillList, typeId))
      if (const Skill* skill = Tables().skillData.Find(learned->GetFinalSkillID()))
        xiulianSkillPointNum += skill->lv;
}

void CharacterData::RefreshXiulianSkillPoint() {
  RefreshXiulianSkillPointValue();
  Notifier::Notify(PlayerChange::Skills);
}

// --- Growth ---

void CharacterData::UpdateLvMax() {
  lvMax = LevelLimit(jinhuaLv);
}

void CharacterData::Chongzhi() {
  if (PlayerInfoForSocket::_instance->GetIsSatisfyNumber(Goods::phoenixBlood) < 1)
    return MessageManger::Show("凤凰之血不足！");
  LogicModel::Instance->CTosDaoLvChongZhi(index);
}

// --- The dao womb ---

// Replaces the partner's aptitudes by random ones. The number of slots for them is random, too, but
// it is at least his grade (daotaiGuijieLv).
void CharacterData::PrudceShenTongGuiJie() {
  // He gets one slot, and another one for each of these numbers that is below the drawn one.
  constexpr int limits[] = {1000, 3000, 6000, 9000, 9500, 9800, 9950};
  constexpr int mostSlots = 1 + int(std::size(limits));
  const int drawn = Draw(1, 9999);
  const auto more = std::ranges::count_if(limits, [drawn](int limit) { return limit < drawn; });
  const int slots = std::max(1 + int(more), daotaiGuijieLv);
  daotaiProIds.assign(slots, nullptr);
  daotaiProNums.assign(slots, 0);

  // The slots form two groups, so that an aptitude can appear twice. This is where the second group
  // begins, if he has so many slots.
  const int firstOfSecondGroup = Draw(1, mostSlots - 1);
  RandProIDs(firstOfSecondGroup, slots);
  SetXisuiValue(ShenTongRndProNumValue(/*xisuiTimes=*/1));  // draws their values
}

// Draws a random aptitude for each slot. The slots from `secondGroup` on form a group of their own.
// No aptitude appears twice in the same group, but it may appear in both groups.
void CharacterData::RandProIDs(int secondGroup, int slots) {
  const ProPoolData& pool = Tables().proPoolData[Aptitudes::pool];
  Dictionary<int, int> weights;  // of the aptitudes that the group doesn't have yet
  for (int slot = 0; slot < slots; ++slot) {
    if (weights.empty() || slot == secondGroup) {
      weights.clear();
      for (size_t i = 0; i < pool.skillIDs.size(); ++i)
        weights[pool.skillIDs[i]] = pool.weight.at(i);
    }
    const int drawn = RandomFromWeight(weights);
    weights.erase(drawn);
    daotaiProIds.at(slot) = &Tables().passiveSkillData[drawn];
  }
}

// Returns the values that the aptitudes have after washing (xisui), which changes each by a random
// amount. `xisuiTimes` multiplies this amount.
std::vector<int> CharacterData::ShenTongRndProNumValue(int xisuiTimes) const {
  std::vector<int> washed;
  for (size_t slot = 0; slot < daotaiProIds.size(); ++slot) {
    const int valueOfStep = daotaiProIds[slot]->value1;
    const int highest = daotaiProIds[slot]->value2;
    const int quality = Quality(slot);  // how close the aptitude is to its highest value
    const int change = xisuiTimes * DrawSteps(quality) * valueOfStep;
    washed.push_back(std::min(daotaiProNums.at(slot) + change, highest));
  }
  return washed;
}

void CharacterData::SetXisuiValue(const std::vector<int>& newArray) {
  std::copy_n(newArray.begin(), std::min(newArray.size(), daotaiProNums.size()),
              daotaiProNums.begin());
}

// Returns how much of its maximum an aptitude has reached, in 1/10000.
int CharacterData::Quality(size_t slot) const {
  const int most = daotaiProIds[slot]->value2;
  return most == 0 ? 0 : int(int64_t{daotaiProNums.at(slot)} * 10000 / most);
}

int CharacterData::GetZizhiValue() const {
  int sum = 0;
  for (size_t slot = 0; slot < daotaiProIds.size(); ++slot) sum += Quality(slot);
  return sum;
}

// Returns a random key. The greater a key's weight, the more probable it is.
int CharacterData::RandomFromWeight(const Dictionary<int, int>& skillDic) {
  std::vector<int> keys, weights;
  for (const auto& [key, weight] : skillDic) {
    keys.push_back(key);
    weights.push_back(weight);
  }
  return ToolManager::RandomFromWeight(keys, weights);
}
