#include "features/map/MapInfoPanel.h"

#include "config/monster.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "features/combat/Fights.h"
#include "features/map/WorldMapPanel.h"
#include "features/map/mapplaces.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

CastleGuaJiInfo ProgressOf(const CastleInfo& castle) {
  return castle.info && castle.info->guajiInfo ? *castle.info->guajiInfo : CastleGuaJiInfo{};
}

// Returns how much of the place the party has explored. At 1, the player can fight the boss.
float Explored(const CastleInfo& castle, const CastleData& row) {
  if (row.tansuoTime <= 0) return 1;
  return static_cast<float>(ProgressOf(castle).count) / static_cast<float>(row.tansuoTime);
}

}  // namespace

void MapInfoPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag, PlayerChange::Castles, VQPROPTYPE_MAPID, PropCouple::worldBoss});
}

void MapInfoPanel::Show(int castleID) {
  id = castleID;
  Panel::Show();
}

// Describes a place where the player fights monsters, and how far he has explored it.
void MapInfoPanel::UpdateShow() {
  const auto castle = Player().GetCastleInfo(id);
  if (!castle) return;
  const CastleData& row = Tables().castleData[id];
  title.SetText(row.name);
  view.SetPicture("framed-land " + row.name);
  desc.SetText("描述：{}", row.desc);
  std::string monsters;
  for (const int point : Tables().mapData[row.mapID].combatPointIDs)
    monsters += (monsters.empty() ? "" : "、") + Tables().combatPoint[point].name;
  shuliangText.SetText("怪物：{}", monsters);
  diaoluoText.SetText("掉落：{}", row.chanchuTips);
  tiaojianText.SetText("条件：{}", PlaceConditions::Items(row));
  const std::string realm = PlaceConditions::Realm(row);
  jingjieText.SetText("境界：{}", realm.empty() ? "无" : realm);
  jiesuoText.SetText("解锁：{}", PlaceConditions::Unlocking(row, *castle));
  ShowProgress(*castle, row);
  cishuText.SetText("我的首领剩余挑战次数：{}次", Player().worldBoss);
}

// Shows what the player has done in this place so far.
void MapInfoPanel::ShowProgress(const CastleInfo& castle, const CastleData& row) {
  if (castle.openFlag < PlaceState::Open) {
    prodeValueText.SetText("探索：0%");
    mapBuffText.SetText("状态：未开启");
    slayText.SetText("击杀：0");
    timeText.SetText("历时：无");
    return;
  }
  const CastleGuaJiInfo progress = ProgressOf(castle);
  // A float has about seven exact digits. This shows them, without zeros at the end.
  prodeValueText.SetText("探索：{:.7g}%", std::min(Explored(castle, row), 1.0f) * 100);
  mapBuffText.SetText(progress.bKillBoss ? "状态：已通关" : "状态：尚未通关");
  slayText.SetText("击杀：{}", progress.count);
  // progress.time only counts earlier visits, so the present one is added to it.
  const bool isThere = progress.lastEnterTime > 0;
  const int thisVisit = isThere ? Main::_instance->GetCurrentTime() - progress.lastEnterTime : 0;
  const std::string spent = ToolManager::GetGameTimeStrForSub(progress.time + thisVisit);
  timeText.SetText("历时：{}", spent.empty() ? "无" : spent);
}

void MapInfoPanel::OnSecond() {
  if (const auto castle = IsShown() ? Player().GetCastleInfo(id) : nullptr)
    ShowProgress(*castle, Tables().castleData[id]);
}

// Returns why the player can't fight the boss of this place, or an empty text.
std::string MapInfoPanel::WhyNoBossFight() const {
  const auto castle = Player().GetCastleInfo(id);
  if (!castle || castle->openFlag < PlaceState::Open) return "该地图尚未开启！";
  const CastleData& row = Tables().castleData[id];
  if (Player().mapID != row.mapID) return "你当前不在这张地图";
  if (Explored(*castle, row) < 1) return "请等待探索100%";
  return Player().worldBoss < 1 ? "首领挑战次数不足" : "";
}

std::string MapInfoPanel::WhyNoExploration() const {
  const auto castle = Player().GetCastleInfo(id);
  if (!castle || castle->openFlag < PlaceState::Open) return "该地图尚未开启！";
  const CastleData& row = Tables().castleData[id];
  if (Player().jingjieLevel < row.jingjieLv) return "境界过低";
  return PlaceConditions::HasItems(row) ? "" : "道具不足";
}

void MapInfoPanel::OnAttackBtnClick() {
  Fights::FightBossBtn();
  Leave();
}

void MapInfoPanel::OnExploreBtnClick() {
  if (Fights::ChanggeMap(Tables().mapData[Tables().castleData[id].mapID])) Leave();
}

void MapInfoPanel::Leave() {
  if (WorldMapPanel::_instance) WorldMapPanel::_instance->Hide();
  Hide();
}
