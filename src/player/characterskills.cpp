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

constexpr int mostSlots = 8;  // for a partner's aptitudes

int Draw(int from, int to) {
  return ToolManager::RandomRange(from, to + 1);
}

// Draws by how many steps washing changes an aptitude, up or down. The better it is, the more often
// it falls. `quality` is its share of its highest value, in 1/10000. The caller sees to it that no
// aptitude rises above its highest value.
int DrawSteps(int quality) {
  if (quality < 1000) return Draw(1, 5);    // the worst ones always rise
  if (quality >= 10000) return Draw(0, 1);  // the best ones never fall
  struct Range {
    int belowQuality, chanceNotToFall, mostDown, mostUp;  // the chance is in 1/1000
  };
  constexpr Range ranges[] = {
      {3000, 700, 3, 4}, {5000, 500, 3, 3}, {7000, 200, 4, 3}, {10000, 50, 5, 2}};
  const Range& range = *std::ranges::find_if(
      ranges, [quality](const Range& each) { return quality < each.belowQuality; });
  const bool falls = Draw(0, 999) >= range.chanceNotToFall;
  return falls ? Draw(-range.mostDown, -1) : Draw(0, range.mostUp);
}

// Draws how many slots for aptitudes a partner gets. Few get more than four.
int DrawSlots() {
  constexpr int limits[mostSlots - 1] = {1000, 3000, 6000, 9000, 9500, 9800, 9950};
  const int drawn = Draw(1, 9999);
  return 1 + int(std::ranges::count_if(limits, [drawn](int limit) { return limit < drawn; }));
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

// Replaces the partner's aptitudes by random ones, at least as many as his grade (daotaiGuijieLv).
// By the rules of the game, he can have the same aptitude twice, but not more often. So they are
// drawn in two groups, and none is twice in the same group. Chance decides where the second begins.
void CharacterData::PrudceShenTongGuiJie() {
  const int slots = std::max(DrawSlots(), daotaiGuijieLv);
  daotaiProIds.assign(slots, nullptr);
  daotaiProNums.assign(slots, 0);
  const int secondGroup = Draw(1, mostSlots - 1);  // its first slot, if he has so many
  RandProIDs(secondGroup, slots);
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

// Returns the aptitudes' values after washing (xisui). xisuiTimes multiplies the random changes.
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
