/*
 * Shows one dungeon of the world map and starts a fight, a sweep or a team for it. Show stores the
 * id of the place, and the other methods look up the table rows and the player's records from it
 * each time, so nothing here holds a stale copy. WhyNoEntry and WhyNoSweep supply the reasons for
 * refusing, and the click handlers then ask FuBenBtn about fights before they act.
 */
#include "features/map/MapFubenInfoPanel.h"

#include "config/boss.h"
#include "config/monster.h"
#include "core/MessageManger.h"
#include "features/bosses/attack.h"
#include "features/combat/Fights.h"
#include "features/dungeons/FubenBtn.h"
#include "features/map/WorldMapPanel.h"
#include "features/map/mapplaces.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "ui/screen.h"

namespace {

Shared<FubenListData> StateOf(int fubenID) {
  return Find(Player().fubenListData, fubenID);
}

// Returns how many attempts are left today. Dungeons with the same commonID share them.
int TimesLeft(int fubenID) {
  const auto state = StateOf(fubenID);
  if (!state) return 0;
  // The shared record takes precedence: if it has 2 attempts left and the dungeon's own has 5, the
  // result is 2. The dungeon's own count is used only when there is no shared record.
  const auto common = state->fubendata ? StateOf(state->fubendata->commonID) : nullptr;
  return common ? common->times : state->times;
}

}  // namespace

void MapFubenInfoPanel::OnCreate() {
  UpdateOn({PlayerChange::Fuben, PlayerChange::Duoren, PlayerChange::Bag, PlayerChange::Castles});
}

// Shows the dungeon of a place on the map. Those for teams have another button than the others.
void MapFubenInfoPanel::Show(int castleID) {
  // In the row of such a place, param1 is the id of its dungeon.
  const FubenData* dungeon = Tables().fubendata.Find(Tables().castleData[castleID].param1);
  // This comes before any change, so a failed lookup leaves the id and the buttons as they were.
  if (!dungeon) return MessageManger::Show("找不到这个副本");
  const bool isForTeams = dungeon->IsForTeams();
  zuduiFightBtn.SetActive(isForTeams);
  atkBtn.SetActive(!isForTeams);
  saodangBtn.SetActive(!isForTeams);
  id = castleID;
  Panel::Show();
}

// Describes the dungeon, and what the player needs to enter it.
void MapFubenInfoPanel::UpdateShow() {
  const auto castle = Player().GetCastleInfo(id);
  // Without a record of the place, the texts stay as they are.
  if (!castle) return;
  const CastleData& row = Tables().castleData[id];
  const MapData& map = Tables().mapData[row.mapID];
  const int dungeonID = row.param1;
  const auto state = StateOf(dungeonID);
  title.SetText(map.name);
  view.SetPicture("scene " + map.name);
  desc.SetText(map.desc);
  typeText.SetText("类型：{}", row.type == WorldMapType::SoloFuBen ? "单人副本" : "多人副本");
  shuliangText.SetText("战斗点：{}", map.combatPointIDs.size());
  diaoluoText.SetText("掉落：{}", row.chanchuTips);
  tiaojianText.SetText("条件：{}", PlaceConditions::Items(row));
  const std::string realm = PlaceConditions::Realm(row);
  jingjieText.SetText("境界：{}", realm.empty() ? "无" : realm);
  jiesuoText.SetText("解锁：{}", PlaceConditions::Unlocking(row, *castle));
  // A dungeon without a record counts as not passed, and TimesLeft gives 0 for it.
  clearText.SetText("状态：{}", state && state->passFlag ? "已通关" : "未通关");
  timesText.SetText("剩余次数：{}", TimesLeft(dungeonID));
}

// Returns why the player can't enter the dungeon, or an empty text.
std::string MapFubenInfoPanel::WhyNoEntry() const {
  // The first condition that fails gives the text, so the order decides what the player reads.
  const auto castle = Player().GetCastleInfo(id);
  if (!castle) return "副本操作异常";
  const CastleData& row = Tables().castleData[id];
  const CastleData* previous = Tables().castleData.Find(row.lastCastleID);
  // If no row exists for the preceding place, the message names this place instead.
  if (castle->openFlag < PlaceState::Open)
    return "尚未解锁，请先通关" + (previous ? previous->name : row.name);
  const FubenData& dungeon = Tables().fubendata[row.param1];
  // Attempts are checked only for solo dungeons, and the level only for team ones: with lv 30,
  // level 29 is refused and 30 passes.
  if (!dungeon.IsForTeams() && TimesLeft(dungeon.fubenid) < 1) return "副本次数不足";
  if (dungeon.IsForTeams() && MainLevel() < dungeon.lv)
    return fmt::format("等级不足 {} ，无法挑战", dungeon.lv);
  return PlaceConditions::WhyNotEntered(row);
}

// Sweeping requires an earlier victory, then all that entering requires, and finally what
// NoRoomForSweep checks.
std::string MapFubenInfoPanel::WhyNoSweep() const {
  const CastleData* row = Tables().castleData.Find(id);
  const auto state = row ? StateOf(row->param1) : nullptr;
  if (!state || !state->passFlag) return "请通关副本";
  const std::string why = WhyNoEntry();
  return why.empty() ? NoRoomForSweep() : why;
}

bool MapFubenInfoPanel::FuBenBtn() {
  // If the first check fails, the second doesn't run.
  return Fights::CheckCurrentFight(CombatManner::Fuben) &&
         Fights::CheckCurrentFight(CombatManner::DuorenFuben);
}

void MapFubenInfoPanel::OnAttackBtnClick() {
  if (!FuBenBtn()) return;
  Fights::OnFigthFubenBtnClick(Tables().castleData[id].param1).Watch();
  Hide();
  // The world map closes too, if it has been created.
  if (WorldMapPanel::_instance) WorldMapPanel::_instance->Hide();
}

void MapFubenInfoPanel::OnSweepBtnClick() {
  if (FuBenBtn()) Model().CTosSaoDangFuBen(1, Tables().castleData[id].param1);
}

// Closes only this panel, so the world map isn't hidden as it is after an attack.
void MapFubenInfoPanel::OnTeamBtnClick() {
  if (!FuBenBtn()) return;
  Model().CTosActorMultipleInstanceTeamData(Tables().castleData[id].param1, true, TeamFor::Dungeon);
  Hide();
}
