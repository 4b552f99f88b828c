#include <fmt/ranges.h>

#include <chrono>

#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "core/ChannelSDK.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/TextManager.h"
#include "core/TimeManager.h"
#include "core/ToolManager.h"
#include "core/digests.h"
#include "core/numbers.h"
#include "core/pools.h"
#include "engine/TextBlock.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/MagicWeaopnItem.h"
#include "player/records/dress.h"
#include "player/terms.h"
#include "protocol/bag.h"
#include "protocol/enums.h"
#include "protocol/operations.h"
#include "rules/titlegains.h"
#include "rules/titles.h"
#include "sdk/AdHelper.h"
#include "spare/AtlasManager.h"
#include "ui/SpriteAnimation.h"

using namespace GameServerMessage;

bool ToolManager::CompareBySkill(const PeiFangData* a, const PeiFangData* b) {
  return a && (!b || a->skillLv < b->skillLv);
}

std::string ToolManager::GetQinMuValueStr(int value) {
  if (value > 900) return TextManager::SetColor("生死相依", ColorMySelf::Red);
  if (value > 600) return TextManager::SetColor("一生知己", ColorMySelf::Orange);
  if (value > 300) return TextManager::SetColor("情同手足", ColorMySelf::Violet);
  return value > 100 ? TextManager::SetColor("君子之交", ColorMySelf::Green) : "";
}

bool ToolManager::GetComputeInventoryNum(const std::vector<int>& ids,
                                         const std::vector<int>& nums) {
  if (ids.size() != nums.size()) {
    Log::Error("对比数组长度错误");
    return false;
  }
  for (size_t i = 0; i < ids.size(); ++i) {
    if (PlayerInfoForSocket::_instance->ComputeInventoryNum(ids[i]) >= nums[i]) continue;
    MessageManger::Show(CsvManager::_instance->inventory[ids[i]].name + "道具不足");
    return false;
  }
  return true;
}

int64_t ToolManager::GetTimeStamp(bool bflag) {
  using namespace std::chrono;
  const auto now = system_clock::now().time_since_epoch();
  return bflag ? round<seconds>(now).count() : round<milliseconds>(now).count();
}

std::string ToolManager::GetQulity(int quality) {
  constexpr const char* names[] = {"", "bai", "lan", "lv", "zi", "cheng", "hong", "jin", "hei"};
  return quality >= 1 && quality <= 8 ? names[quality] : "";
}

std::string ToolManager::SerializeTimeAsString(int i) {
  return i < 10 ? fmt::format("0{}", i) : fmt::format("{}", i);
}

// Returns the picture of a decoration for the player's home, or an empty text for other items.
std::string ToolManager::GetJiaYuanJiaJUIDPhotoName(int id) {
  constexpr int firstDecoration = 447;  // the ids of the others follow it, in this order
  constexpr const char* pictures[] = {"niunian30", "niunian31", "niunian37",
                                      "niunian34", "niunian35", "niunian36",
                                      "niunian32", "niunian29", "niunian33"};
  const Inventory* kind = CsvManager::_instance->inventory.Find(id);
  const bool isDecoration =
      kind && !kind->infoTypes.empty() && kind->infoTypes[0] == InfoType::JiaYuanZhuangShi;
  const int place = id - firstDecoration;
  return isDecoration && place >= 0 && place < std::ssize(pictures) ? pictures[place] : "";
}

std::string ToolManager::GetEndTimeFormatString(int value) {
  return SerializeTimeAsString(value);
}

std::array<int, 3> ToolManager::HuoDongLongDateTimeToDateTimeString(int longDateTime) {
  const DateTime date = GetDateTime(longDateTime);
  return {date.year, date.month, date.day};
}

int ToolManager::GetWeek() {
  return Main::_instance->GetGameServerTimeDateTime().DayOfWeek();
}

int ToolManager::CaculateStrLen(std::string_view str) {
  int width = 0;
  while (!str.empty()) width += TakeCharacter(str) > 127 ? 2 : 1;
  return width;
}

bool ToolManager::CheckArrayContain(std::span<const int32_t> arr, int id) {
  return std::ranges::find(arr, id) != arr.end();
}

void PlayerInfoForSocket::NextAddItem(int64_t index) {
  if (!inventoryItemlist.contains(index)) return MessageManger::Show("储物柜没有该道具");
  NextOutItem(VQPACKAGETYPE_EQUIP, CangKuOpType::Put, index);
}

// For developers: makes the player advanced enough to try most pages.
void PlayerInfoForSocket::SetTestValue() {
  character01->SetLv(50);
  character01->skillPoint = 50;
  jingjieLevel = 25;
  character01->UpdateCharacterProPerty();
  mapID = 1017;  // the Thunder Terrace, a map for characters of about this level
  Notifier::Notify(PlayerChange::Title);  // redraws the pages that show his level or realm
}

// Returns by how many thousandths the player's titles increase his experience and coins. Of each
// list below, which goes from the worst title to the best, only the best one that he has counts.
float PlayerInfoForSocket::GetChengHaoExpCoinUP() const {
  const auto best = [](std::initializer_list<int32_t> titles) {
    int percent = 0;
    for (const int32_t title : titles)
      if (HasTitle(title)) percent = GainsOf(title).exp;  // these titles bring as much for coins
    return percent;
  };
  const int percent =
      best({Title::roadBegins, Title::onTheRoad, Title::farDownTheRoad, Title::endOfTheRoad}) +
      best({Title::drinksWithTheMoon, Title::walksWithTheMoon});
  return float(10 * percent);
}

// Returns from which of his stacks the player pays `count` items of one kind, or nothing if he has
// too few. `boundFirst` says whether he first pays with bound ones or with unbound ones. bBindType
// becomes 2 if he has both, 1 if all are bound, and otherwise 0.
PlayerInfoForSocket::Cost PlayerInfoForSocket::GetCostItemForUseBind(bool boundFirst, int configID,
                                                                     int count,
                                                                     int& bBindType) const {
  Cost cost = GetCostItemsForUseBind(boundFirst, {configID}, {count}, /*times=*/1, bBindType);
  if (!cost) return cost;
  // Adds the stacks from which nothing is taken, with the count 0. (Nobody uses the list yet.)
  for (const Bag* bag : {&daojuItemList, &baoshiItemList, &skillItemList})
    for (const auto& [index, item] : *bag)
      if (item->invetory->id == configID &&
          std::ranges::count(*cost, index, &PackageItemInfo::index) == 0)
        cost->push_back({.index = index, .configID = configID, .bindFlag = item->bindFlag});
  return cost;
}

int BattleProperty::GetKangXing() const {
  return Truncate(_xuanyunValue + _xuruoValue + _meihuoValue + _hunshuiValue + _jinfaValue);
}
int BattleProperty::GteAbility() const {
  return Truncate(_final_HitRate + _final_DodgeRate + _final_CriteRate + _final_ToughRate +
                  _final_BlockRate);
}

int CharacterData::GetAbilityAddWenCai() const {
  const auto effect = &Ability::abilityEffectType;
  return std::ranges::count(abilityList, AbilityEffectType::AddDaTiWenCai, effect) > 0 ? 1000 : 0;
}

int CharacterData::GetAbilityAddSellPrice() const {
  int sum = 0;
  for (const Ability* ability : abilityList)
    if (ability->abilityEffectType == AbilityEffectType::AddSellPrice) sum += ability->effectParam1;
  return sum;
}

void CharacterData::AddDataoGuijieTime(int times) {
  daotaiGuijieTimes += times;
  constexpr int grades[] = {10, 200, 500, 1500, 5000, 12000};
  daotaiGuijieLv = 1 + int(std::ranges::upper_bound(grades, daotaiGuijieTimes) - grades);
}

void CharacterData::Jinhua() {
  ++jinhuaLv;
  UpdateLvMax();
}

// Returns a price for a character of this level. (No page asks for it yet, so it isn't settled what
// it buys.) After a rebirth the prices are higher, and each rebirth adds the whole price once more.
int CharacterData::GetCharacterSingleCost() const {
  constexpr std::array<int, 3> bands[] = {
      {10, 10000, 10000},   {20, 20000, 20000},    {30, 40000, 40000},    {40, 70000, 80000},
      {50, 100000, 150000}, {60, 100000, 250000},  {70, 120000, 250000},  {80, 150000, 300000},
      {90, 200000, 300000}, {100, 250000, 400000}, {110, 300000, 600000}, {120, 500000, 800000}};
  const int factor = zhuanshengLv + 1;
  for (const auto& [belowLv, cost, costOfReborn] : bands)
    if (lv < belowLv) return factor * (zhuanshengLv > 0 ? costOfReborn : cost);
  return factor * 800000;
}

void CharacterData::TakeOffEquipFromRoleEquipPos(const InventoryItem& it) {
  TakeOff(it.index);
}

void InventoryItem::BaoshiXiangqian(int inventoryID, int index) {
  holeIDs.at(index) = inventoryID;
}

bool InventoryItem::LiuShiLingLiForShaQi(int shaqi) {
  if (shaqiLingxing >= float(shaqi) || lingliValue <= 0) return false;
  lingliValue = std::max(0.f, lingliValue - lingliValueMax / 100);
  return true;
}

// The player gets this treasure or, without `chooseRenzhu`, gives it up. Then it begins at level 1.
void MagicWeaopnItem::ChangeMagicWeaponPlayerName(bool chooseRenzhu) {
  playerName = chooseRenzhu ? PlayerInfoForSocket::_instance->playerName : "未认主";  // no owner
  if (chooseRenzhu) return;
  lv = 1;
  exp = 0;
}

void LocalCacheData::SetSex(std::string_view input, int type) {
  gender = 0;
  if (type == 3) gender = input == "男" ? 0 : input == "女" ? 1 : 2;
  if (type == 1) gender = input == "1" ? 0 : 1;
}

SceneObject* PrefabManager::InitFx(const std::string& fxName) {
  return Init("Prefabs/Fx/" + fxName);
}
void PrefabManager::ClearPool() {
  for (auto& [path, pool] : std::exchange(mapPool, {})) pool.clear();
}

bool Varne::CMd5::CheckMd5(std::string_view srcString, std::string_view md5PlatStr) {
  return HashString(srcString) == md5PlatStr;
}
bool Hasher::CompareFileHash(std::string_view hash, const std::string& filePath) {
  return hash == CalcFileHash(filePath);
}

TimeManager& TimeManager::SetTick(const Callback<>& data, float tick) {
  if (TimeData* found = Find(data)) found->tick = tick;
  return *this;
}
TimeManager& TimeManager::AddUpdate(Callback<float> data) {
  if (std::ranges::find(mUpdate, data) == mUpdate.end()) mUpdate.push_back(std::move(data));
  return *this;
}
bool TimeManager::Exist(const Callback<>& data) const {
  return const_cast<TimeManager*>(this)->Find(data);
}

std::string LogicModel::GetTestStr(const std::vector<std::string>& param) {
  return fmt::format("{}", fmt::join(param, "|"));
}

// Sets the pictures of the animation. Their names end with numbers from startIndex to endIndex.
void SpriteAnimation::InitSpriteList(const std::string& atlas, const std::string& startName,
                                     int startIndex, int endIndex, float fps) {
  FPS = fps;
  SpriteFrames.clear();
  for (int i = startIndex; i <= endIndex; ++i)
    SpriteFrames.push_back(AtlasManager::GetSprite(atlas, fmt::format("{}{:02}", startName, i)));
  SetSprite(0);
}

void AdHelper::ShowGoldAd() {
  ChannelSDK::CallBool("showAd", "3");
}
void AdHelper::ShowVipAd() {
  ChannelSDK::CallBool("showAd", "2");
}
bool AdHelper::IsGoldAdReady() {
  return ChannelSDK::CallBool("isAdReady", "3");
}
bool AdHelper::IsVipAdReady() {
  return ChannelSDK::CallBool("isAdReady", "2");
}
