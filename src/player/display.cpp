#include <algorithm>

#include "config/ability.h"
#include "config/character.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/home.h"
#include "config/item.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "engine/TextBlock.h"
#include "net/GlobleIPConfig.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/records/dungeonrecords.h"
#include "player/records/palacerecords.h"
#include "player/spirit.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/marriage.h"
#include "rules/fieldbosses.h"
#include "rules/mentors.h"
#include "rules/realms.h"
#include "rules/sharedbosses.h"
#include "rules/titles.h"

using namespace GameServerMessage;
using enum BattleInfoType;

namespace {

// Names of pictures end in "yao" for demons and in "nv" for women. This function adds the ending.
std::string BySex(const std::string& name, int sexID) {
  return name + (sexID == 2 ? "yao" : sexID == 1 ? "nv" : "");
}

constexpr const char* standardHead = "pifutouxiang01";  // in the standard costume

std::string HeadBySex(int sexID) {
  constexpr const char* heads[] = {"headIcon6", "headIcon5", "combatphoto25"};
  return sexID >= 0 && sexID <= 2 ? heads[sexID] : "";
}

// Returns what the talents of the player's partners add to the stats of his main character.
Dictionary<BattleInfoType, float> StatsFromPartners(const PlayerInfoForSocket& player) {
  Dictionary<BattleInfoType, float> lent;
  for (const auto& [hero, partner] : player.characterData) {
    if (partner->IsMainCharacter()) continue;
    const auto lend = [&, &partner = partner](BattleInfoType type, int share) {  // in 1/10000
      lent[type] += partner->battleProperty.GetCharacterProValue(type) / 10000 * float(share);
    };
    for (const int place : partner->config->abilityArray) {
      const Ability* talent = partner->TalentAbility(place);
      if (!talent) continue;  // he hasn't awakened it yet
      if (talent->abilityEffectType == AbilityEffectType::HuobanAddProToChar01)
        lend(ProType(talent->effectParam1), talent->effectParam2);
      if (talent->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
        for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
          lend(type, talent->effectParam1);
    }
  }
  return lent;
}

// Returns what this item does when it is swallowed, or nullptr if it isn't a pill.
const DanYaoData* PillOf(int item) {
  const Inventory* kind = Tables().inventory.Find(item);
  return kind && !kind->values.empty() ? Tables().danyaoData.Find(kind->values[0]) : nullptr;
}

// Returns the sum of the levels of the four strange arts that give spirit power.
int LevelsOfSpiritArts(const PlayerInfoForSocket& player) {
  constexpr int first = 1017, last = 1020;
  int levels = 0;
  for (int id = first; id <= last; ++id)
    if (const auto art = Find(player.qiShuItem, id)) levels += art->lv;
  return levels;
}

// Returns the name of a mortal's realm. At the last one, he can be about to ascend (大乘期). If he
// was reborn, the name contains the number of rebirths.
std::string MortalRealm(const JingJieData& realm, const DuJiePlayerInfo& progress, bool isLast) {
  if (isLast && progress.DaChengFlag == 1) return "大乘期";
  const bool isReborn = progress.ZhuanShiFlag > 0;
  return isReborn ? fmt::format("{}[{}转]", realm.name, progress.ZhuanShiTimes) : realm.name;
}

bool AreDigits(std::string_view text, size_t count) {
  return text.size() == count && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

// --- Pictures ---

std::string PlayerInfoForSocket::GetSexIndexIconName(int shizhuangID, int sexID) {
  if (shizhuangID == ShizhuangItem::standard) return BySex(standardHead, sexID);
  const ShizhuangData* fashion = Tables().shizhuangData.Find(shizhuangID);
  return fashion ? BySex(fashion->spriteName, sexID) : HeadBySex(sexID);
}

// Returns a picture of a head. For 0, it is the player's own one, in the costume that he wears. For
// another sexID (1 is a woman, 2 a demon), it is one without a costume.
std::string PlayerInfoForSocket::GetSexIndexIconName(int sexID) const {
  if (sexID != 0) return HeadBySex(sexID);
  const auto standard = Find(shizhuangItem, ShizhuangItem::standard);
  if (standard && standard->isDressd) return BySex(standardHead, sexIndex);
  for (const auto& [id, fashion] : shizhuangItem)
    if (fashion->isDressd && fashion->shizhuangData)
      return BySex(fashion->shizhuangData->spriteName, sexIndex);
  return HeadBySex(sexIndex);
}

std::string PlayerInfoForSocket::GetSexIndexPhotoName(int shizhuangID, int sexID) {
  if (shizhuangID == ShizhuangItem::standard) return BySex("pifuquanshen01", sexID);
  const ShizhuangData* fashion = Tables().shizhuangData.Find(shizhuangID);
  return fashion ? BySex(fashion->bigSprite, sexID) : "";
}

// Returns the frame of a portrait, which depends on the realm. 0 stands for the player's own realm.
std::string PlayerInfoForSocket::GetXianFlagKuang(int jingJieLv, int sanxianLv) const {
  if (jingJieLv == 0) {
    jingJieLv = jingjieLevel;
    sanxianLv = this->sanxianLv;
  }
  if (jingJieLv > lastMortalRealm) return "kuang_xian";
  return jingJieLv == lastMortalRealm && sanxianLv > 0 ? "kuang_sanxian" : "kuang_fan";
}

// --- The realm, and tribulations ---

// Returns the name of the player's realm. At the last mortal realm, he can become a loose immortal
// (sanxian). These have ranks with names of their own, and needColor gives them their own colour.
std::string PlayerInfoForSocket::GetJingJieStr(bool needColor) const {
  const bool isLast = jingjieLevel == lastMortalRealm;
  if (isLast && sanxianLv >= 1) {
    const std::string& name = Tables().sanxianData[sanxianLv].name;
    return needColor ? TextManager::SetColor(name, ColorMySelf::SanXian) : name;
  }
  const JingJieData& realm = Tables().jingJieData[jingjieLevel];
  if (!duJiePlayerinfo) return realm.name;  // the server hasn't sent it yet
  if (jingjieLevel <= lastMortalRealm) return MortalRealm(realm, *duJiePlayerinfo, isLast);
  // An immortal is at the peak (巅峰) of his realm when its tribulation is due.
  const bool isAtPeak = realm.dujieID > 0 && duJiePlayerinfo->CurDuJieID == realm.dujieID;
  return isAtPeak ? ToolManager::GetBigJingJieStr(jingjieLevel) + "期巅峰" : realm.name;
}

// Returns the spirit power that protects the player during a tribulation.
float PlayerInfoForSocket::ComputDuJieLingLi() const {
  float sum = SpiritOfBody(level, jingjieLevel, Tables().lingGenData.Find(linggenLv));
  for (const auto& [type, value] : StatsFromPartners(*this))
    sum += ToolManager::ComputDuJieLingQi(type, value);
  constexpr int perArtLevelAndRealm = 10;
  sum += float(LevelsOfSpiritArts(*this) * jingjieLevel * perArtLevelAndRealm);
  for (const auto& [item, taken] : listDanYaoInfo)
    if (const DanYaoData* pill = PillOf(item)) sum += SpiritOfPills(*pill, taken->count);
  return sum;
}

int PlayerInfoForSocket::GetDuJieTimes(int id) const {
  if (!duJiePlayerinfo) return 0;
  const auto& times = duJiePlayerinfo->DuJieTimesMap;
  const auto kind = std::ranges::find(times, id, &ItemInfo::id);
  return kind == times.end() ? 0 : kind->count;
}

// Computes how much spirit energy of the player's realm is left after what his buildings use.
void PlayerInfoForSocket::DaoChangAnima() {
  const JingJieData* realm = Tables().jingJieData.Find(jingjieLevel);
  daochangAnima = realm ? realm->lingqi : 0;
  for (const auto& [id, building] : palace->JianZaoInfos)
    if (const JIanZaoData* row = Tables().jianzaodata.Find(building->GetNewID()))
      daochangAnima -= row->animaValue;
}

// --- Limits and bonuses ---

int PlayerInfoForSocket::yewaiMaxTimes() const {
  return FieldFightsToBuy(yuekaLeftDays >= 1, xianyuanKaFlag == 1, HasTitle(Title::guestOfFate));
}

bool HasTitle(int id) {
  const auto title = Find(PlayerInfoForSocket::_instance->chenghaoItem, id);
  return title && title->isActive;
}

std::string PlayerInfoForSocket::actorKey() const {
  return fmt::format("{}_{}", Varne::GlobleIPConfig::currentServerData.id, actorID);
}

int PlayerInfoForSocket::GetLengQueLeftTime() const {
  if (lastChallengTime < 1) return 0;
  return lastChallengTime + restAfterBoss - Main::_instance->GetCurrentTime();
}

bool PlayerInfoForSocket::CheckMaxFloor(int challengeID) const {
  const auto tower = Find(challengeServerData, challengeID);
  if (!tower) return false;
  const int top = tower->GetData().floorMax;
  return tower->currentFloor >= top && tower->historyFloor >= top;
}

bool PlayerInfoForSocket::CheckCurrentMaxFloor(int challengeID) const {
  const auto tower = Find(challengeServerData, challengeID);
  return tower && tower->currentFloor >= tower->historyFloor;
}

bool PlayerInfoForSocket::CheckFinishTask(int taskID) const {
  if (taskID <= 0) return taskID == 0;
  const auto now = Find(taskItemDic, Tables().taskData[taskID].taskItemid);
  return now &&
         (now->taskId > taskID || (now->taskId == taskID && now->step > VQTASKSTATUS_FINISH));
}

int PlayerInfoForSocket::GetMarryTargetID() const {
  if (!loverData || actorID <= 0) return 0;
  if (loverData->manID == actorID) return loverData->womenID;
  return loverData->womenID == actorID ? loverData->manID : 0;
}

// --- Castles ---

const Records<int, CastleInfo>* PlayerInfoForSocket::GetCastleInfos(int mapID) const {
  const auto map = mapCastleInfos.find(mapID);
  return map == mapCastleInfos.end() ? nullptr : &map->second;
}

Shared<CastleInfo> PlayerInfoForSocket::GetCastleInfo(int castleID) const {
  const CastleData* row = Tables().castleData.Find(castleID);
  const auto* castles = row ? GetCastleInfos(row->worldmapID) : nullptr;
  return castles ? Find(*castles, castleID) : nullptr;
}

bool PlayerInfoForSocket::CheckMapCastleInfoContain(int castleID) const {
  return bool(GetCastleInfo(castleID));
}

int PlayerInfoForSocket::GetMingshiLv(int64_t /*shideValue*/) const {
  return gradeOfMasters;
}

// --- What is allowed, and what may be typed ---

bool PlayerInfoForSocket::CheckAppStoreShenhe() const {
  return Tables().bShenHe && ToolManager::CheckAppStore();
}

bool PlayerInfoForSocket::IsHandset(std::string_view text) {
  return AreDigits(text, 11) && text[0] == '1' &&
         std::string_view("34578").find(text[1]) != text.npos;
}

bool PlayerInfoForSocket::IsCode(std::string_view text) {
  return AreDigits(text, 6);
}

bool PlayerInfoForSocket::IsIdentity(std::string_view text) {
  if (text.ends_with('x') || text.ends_with('X'))
    return AreDigits(text.substr(0, text.size() - 1), 17);
  return AreDigits(text, 15) || AreDigits(text, 18);
}

// Returns whether a text can be a Chinese name. Long names may contain dots (·).
bool PlayerInfoForSocket::IsIdentityName(std::string_view text) {
  constexpr std::pair<char32_t, char32_t> chinese[] = {
      {0x3007, 0x3007}, {0x3400, 0x4dbf}, {0x4e00, 0x9fff}, {0xf900, 0xfaff}, {0x20000, 0x3ffff}};
  bool isAfterName = false;
  while (!text.empty()) {
    const char32_t letter = TakeCharacter(text);
    const bool isDot = letter == U'·' || letter == U'•';
    const bool isChinese = std::ranges::any_of(chinese, [letter](const auto& range) {
      return range.first <= letter && letter <= range.second;
    });
    const bool isInPlace = isDot ? isAfterName : isChinese;
    if (!isInPlace) return false;
    isAfterName = !isDot;
  }
  return isAfterName;
}

// --- Mail of a game master ---

Request PlayerInfoForSocket::SendMail(const std::string& name, const std::string& desc,
                                      const std::string& inventoryArray, bool isAll, int time,
                                      const std::vector<int>& actorID) const {
  std::vector<ItemInfo> rewards;
  for (const std::string_view reward : config::Split(inventoryArray)) {
    const auto parts = config::Split(reward, '+');  // anything after a second plus sign is ignored
    const auto id = ReadWhole(parts[0]);
    const auto count = parts.size() > 1 ? ReadWhole(parts[1]) : std::nullopt;
    if (!id || !count) {
      MessageManger::Show("奖励格式错误！");
      return Request(nullptr);
    }
    rewards.push_back({.id = *id, .count = *count});
  }
  return LogicModel::Instance->CTosGMAddMail(isAll, name, desc, std::move(rewards), actorID, time);
}
