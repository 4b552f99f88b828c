#include "features/map/mapplaces.h"

#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/festivals/fair.h"
#include "features/map/MapFubenInfoPanel.h"
#include "features/map/MapInfoPanel.h"
#include "features/map/TownPanel.h"
#include "features/map/WorldMapPanel.h"
#include "features/palace/palace.h"
#include "features/ruins/YiJiInfoPanel.h"
#include "player/records/YiJiTeamData.h"
#include "player/worlds.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/realms.h"
#include "rules/worlds.h"
#include "ui/screen.h"

using GameServerMessage::CastleInfo;

namespace {

bool IsOpen(const CastleInfo& castle) {
  const std::string why = WhyLocked(castle);
  if (!why.empty()) MessageManger::Show(why);
  return why.empty();
}

// Requests the state of a place, and then opens its panel if the world map is still open.
template <class T>
void OpenDetails(int id) {
  const auto open = [id] {
    if (WorldMapPanel::_instance->IsShown() && Player().GetCastleInfo(id)) T::Instance().Show(id);
  };
  Model().CTosGetCastleDetailInfo(id).ShowMask().Then({&WorldMapPanel::Instance(), open});
}

void OpenRelic(int id) {
  if (id == 0) return MessageManger::Show("操作错误");
  const auto& team = Player().multipleInstanceTeamData;
  if (team && team->fubenID != id) return MessageManger::Show("已有正在进行的遗迹");
  Model().CTosActorMultipleInstanceTeamData(id, /*bKuaFu=*/true, TeamFor::Ruins);
}

void OpenFestival(int activity, const std::function<void()>& open) {
  ToolManager::HuoDongReturnVerify(ToolManager::GetHuoDongStartEndStateIndex(activity), open);
}

std::string RedIf(bool isRed, const std::string& text) {
  return isRed ? TextManager::SetRedColor(text) : text;
}

}  // namespace

// Opens the page of a place that the player has tapped. Towns and ruins must be unlocked first. The
// pages of other places say themselves what is still locked.
void ToolManager::OpenWordMapInfo(const CastleInfo& item) {
  constexpr int race = 131, lanterns = 132, riddles = 133, snowmen = 135;  // ids in huodongData
  const CastleData& row = Tables().castleData[item.id];
  using enum WorldMapType;
  switch (row.type) {
    case GuaJiDian:
      return OpenDetails<MapInfoPanel>(item.id);
    case SoloFuBen:
    case DuoRenFuBen:
      return OpenDetails<MapFubenInfoPanel>(item.id);
    case Npc:
      if (!IsOpen(item)) return;
      if (item.id == penglai) return PengLaiPanel::Instance().Show(item.id);
      return MapNpcPanel::Instance().Show(item.id);
    case WorldRelic:
      if (IsOpen(item)) OpenRelic(row.param1);
      return;
    case SoloRelic:
      if (!LeadsToRuin(row)) return MyLauncher::BaseCreatorShow("ChallengeSinglePanel", row.param1);
      if (IsOpen(item)) YiJiInfoPanel::Instance().Show(item.id);
      return;
    case Fairyland:
      return VisitBlessedLand(row.param1);
    case GuanXingLou:
      return MyLauncher::BaseCreatorShow("GuanXingYaoQingPanel");
    case JinNiuKuaiPao:
      return OpenFestival(race, OpenRace);
    case ShangHuaDeng:
      return OpenFestival(lanterns, [] { MyLauncher::BaseCreatorShow("ShangHuaDengPanel"); });
    case DengMiHui:
      return OpenFestival(riddles, OpenRiddles);
    case DaXueRen:
      return OpenFestival(snowmen, [] { Model().CTosMiaoHuiOP(ShowSnowmen, {0}); });
    case TeamRelic:
    case Entrance:
    case ResourcePoint:
    case YaoYuan:
    case DiaoYuDian:
    case HanYuChuang:
      return MessageManger::Show("尚未解锁");  // the game has no pages for these places yet
  }
}

std::string WhyLocked(const CastleInfo& castle) {
  const CastleData& row = Tables().castleData[castle.id];
  if (row.lastCastleID <= 0 || castle.openFlag >= PlaceState::Open) return "";
  const CastleData* last = Tables().castleData.Find(row.lastCastleID);
  return "尚未解锁，请先通关" + (last ? last->name : "");
}

std::string WhyNotAbove() {
  const auto& thunder = Player().duJiePlayerinfo;
  const bool hasPassed =
      Player().jingjieLevel > lastMortalRealm || (thunder && thunder->DaChengFlag);
  return hasPassed ? "" : "成仙后方可前往仙界！";
}

bool LeadsToRuin(const CastleData& row) {
  return row.type == WorldMapType::SoloRelic && Tables().yijidata.Find(row.param1) &&
         !Tables().challengeData.Find(row.param1);
}

bool ToolManager::BCaslteFuncOpen(WorldMapType type) {
  return type != WorldMapType::TeamRelic && type != WorldMapType::Entrance;
}

// Opens this person's town, and begins a conversation with him. Returns false if it is locked.
static bool OpenPlaceOf(const CastleNpcData& npc) {
  if (!WorldMapPanel::Instance().IsShown()) WorldMapPanel::Instance().Show();
  const auto castle = Player().GetCastleInfo(npc.mapID);
  if (!castle || castle->openFlag < PlaceState::Open) {
    MessageManger::Show("当前地图尚未解锁");
    return false;
  }
  ToolManager::OpenWordMapInfo(*castle);
  if (TownPanel* town = TownOf(npc); town && town->IsShown()) town->SetNpcData(npc);
  return true;
}

// Takes the player to the main mortal world, and then opens the town of this person there.
static void ReturnToPlaceOf(const CastleNpcData& npc) {
  Model()
      .CTosCastleNpcOP(PeopleOp::ChangeWorld, {PeopleOp::ferryman, mortalWorld}, {})
      .ShowMask()
      .Then({&Model(), [&npc] { OpenPlaceOf(npc); }});  // rows of tables are never deleted
}

// Opens a conversation with this person. Returns false if the player can't go to him. From the
// immortal world, he can talk to people in all worlds. From a mortal one, he can't reach immortals.
bool GoToNpc(const CastleNpcData& npc) {
  if (IsInImmortalWorld()) return OpenPlaceOf(npc);
  const CastleData* place = Tables().castleData.Find(npc.mapID);
  const WorldMapData* home = place ? Tables().worldMapDatas.Find(place->worldmapID) : nullptr;
  const bool livesInImmortalWorld = home && home->xianfanFlag == 1;
  if (livesInImmortalWorld) {
    MessageManger::Show(npc.name + "在仙界，请先切换位面");
    return false;
  }
  // From a small mortal world, such as the temple fair, he must first go back to the main one.
  const bool livesInMainWorld = place && place->worldmapID == mortalWorld;
  const bool mustReturn = livesInMainWorld && Player().newworldID != mortalWorld;
  if (!mustReturn) return OpenPlaceOf(npc);
  ReturnToPlaceOf(npc);
  return true;
}

// Lists the items that the player needs for this place. Those of which he has too few are red.
std::string PlaceConditions::Items(const CastleData& row) {
  std::string text;
  for (auto [id, count] : Counted(row.ids, row.nums))
    text += RedIf(Player().ComputeInventoryNum(id) < count,
                  fmt::format("{}x{}", Tables().inventory[id].name, count));
  return text.empty() ? "无" : text;
}

std::string PlaceConditions::Realm(const CastleData& row) {
  const JingJieData* realm = row.jingjieLv ? Tables().jingJieData.Find(row.jingjieLv) : nullptr;
  return realm ? RedIf(Player().jingjieLevel < row.jingjieLv, realm->name) : "";
}

std::string PlaceConditions::Unlocking(const CastleData& row, const CastleInfo& castle) {
  return RedIf(castle.openFlag < PlaceState::Open, row.jiesuoTips == "0" ? "无" : row.jiesuoTips);
}

bool PlaceConditions::HasItems(const CastleData& row) {
  return std::ranges::all_of(Counted(row.ids, row.nums), [](const auto& item) {
    return Player().GetIsSatisfyNumber(item.first) >= item.second;
  });
}

// Returns why the player can't enter the place, or an empty text. A realm of 0 means no limit.
std::string PlaceConditions::WhyNotEntered(const CastleData& row) {
  if (row.jingjieLv != 0 && Player().jingjieLevel < row.jingjieLv) return "境界过低";
  if (row.maxJingJieLv != 0 && Player().jingjieLevel > row.maxJingJieLv) return "境界过高";
  for (auto [id, count] : Counted(row.ids, row.nums))
    if (Player().GetIsSatisfyNumber(id) < count) return Tables().inventory[id].name + "不足";
  return "";
}
