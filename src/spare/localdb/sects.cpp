// In the offline version of the game, sects invite the player by chance.
#include "config/menpai.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

// On some occasions, such as a victory on a map, sects may invite the player. `param` says more
// about the occasion, for example on which map it was. 0 in the table stands for any `param`.
void PlayerInfoManager::CheckMenpaiMeet(int checkID, int param) {
  const MenpaiCheckData& check = menpaiCheckData[checkID];
  const bool isForAny = check.checkArray.at(0) == 0;
  if (!isForAny && std::ranges::count(check.checkArray, param) == 0) return;
  for (int sect : check.idArray) Try("a sect", [&] { PanduanMenpaiJiyuan(sect, param); });
}

// Sects invite players who meet their conditions. Returns whether the player meets this one. For
// MapWin, MapLose and ClearFuben, `param` is the map or the dungeon where he has just fought.
bool PlayerInfoManager::MeetsCondition(MenpaiJoinType condition, int value, int param) const {
  constexpr int goodManCard = 19, manyCards = 10'000;
  switch (condition) {
    using enum MenpaiJoinType;
    case Level:
      return character01 && character01->lv >= value;
    case MapWin:
    case MapLose:
    case ClearFuben:
      return param == value;
    case ZhurenweileAndHaorenkaNumto10000:
      return ComputeInventoryNum(goodManCard, daojuItemList) >= manyCards;
    case SexChoose:
      return sexIndex == value - 1;
    case Chusheng1And3:
      return chushengIndex == 1 || chushengIndex == 3;
    case Chusheng2And5:
      return chushengIndex == 2 || chushengIndex == 5;
    case Chusheng4And6:
      return chushengIndex == 4 || chushengIndex == 6;
    case Baogui4:
      return baoguiIndex == 4;
    case Baogui1And3:
      return baoguiIndex == 1 || baoguiIndex == 3;
    case Baogui2:
      return baoguiIndex == 2;
    case JingjieLevel:
      return jingjieLevel >= value;
    case LianxunDenglu:
      return lianxuqiandaoDays >= value;
    case LianhuaValue:
      return lianhuaValue >= value;
    default:
      // Mobai, InventoryJihuo and Dati are occasions themselves. According to the table
      // menpaiCheckData, sects with such a condition only invite the player on this occasion.
      return true;
  }
}

// Lets a sect invite the player if he meets all its conditions and has some luck. Only eight sects
// can invite him, but some don't count (their addjiyuanTimes is 0).
void PlayerInfoManager::PanduanMenpaiJiyuan(int id, int param) {
  constexpr int mostInvitations = 8;
  const MenpaiData& row = menpaiData[id];
  const MenpaItem& sect = *menpaiItem.at(id);
  if (sect.isMeet || sect.isCheck) return;  // it has invited him before
  if (menpaiMeetNum >= mostInvitations && row.addjiyuanTimes > 0) return;
  for (size_t i = 0; i < row.joinTypeArray.size(); ++i)
    if (!MeetsCondition(row.joinTypeArray[i], row.joinValueArray.at(i), param)) return;
  const bool hasLuck = ToolManager::RandomRange(0, 10'000) <= row.rate;  // in ten-thousandths
  if (hasLuck) Meet(id);
}

void PlayerInfoManager::Meet(int id) {
  MenpaItem& sect = *menpaiItem.at(id);
  sect.isMeet = sect.isCheck = true;
  if (menpaiData[id].addjiyuanTimes >= 1) ++menpaiMeetNum;
  Tell("恭喜你，机缘来临，遇到了门派 " + menpaiData[id].name + " 的招揽");
}

// Only eight sects can invite the player, and menpaiMeetNum counts them. To make room for another
// one, this lets a random sect forget him. Returns false if none can.
bool PlayerInfoManager::ChangeMenpaiJiyuanNum() {
  // By the rules of the game, these sects never forget him.
  constexpr int sectsThatStay[] = {1004, 1007, 1009, 1010, 1011, 1013, 1015, 1017, 1018};
  if (menpaiMeetNum < 1) {
    Tell("操作失败");
    return false;
  }
  std::vector<int> canForget;
  for (const auto& [id, sect] : menpaiItem)
    if (sect->isMeet && std::ranges::count(sectsThatStay, id) == 0) canForget.push_back(id);
  if (canForget.empty()) {
    Tell("keys操作失败");
    return false;
  }
  const int id = canForget[ToolManager::RandomRange(0, int(canForget.size()))];
  const std::string& name = menpaiData[id].name;
  *menpaiItem[id] = {.id = id};
  --menpaiMeetNum;
  Tell("逆天改命成功");
  Tell("你在门派 " + name + " 中的所有痕迹被抹除");
  return true;
}
