#include "features/map/MapChoosePanel.h"

#include "config/monster.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "ui/screen.h"

namespace {

constexpr int firstMap = 1001;
constexpr int gatekeeper = 2151;  // between the realms

}  // namespace

void MapChooseItemUI::SetInfo(const Entry& entry) {
  const MapData& map = *entry.map;
  posText.SetText("{}", entry.position);
  viptext.SetText(TextManager::SetColor(
      fmt::format("{}级 {}", map.level, map.name),
      map.mapID < Player().maxMapID ? ColorMySelf::Green : ColorMySelf::Dark));
}

void MapChoosePanel::OnCreate() {
  UpdateOn({GameServerMessage::VQPROPTYPE_MAPID, GameServerMessage::VQPROPTYPE_MAXMAPID});
}

// It opens where the party is. The maps are numbered in their order.
void MapChoosePanel::Show() {
  const MapData* here = Tables().mapData.Find(Player().mapID);
  const bool isOnRoad = here && here->type == MapType::Tavrin;
  pages.ToItem(size_t(std::max((isOnRoad ? here->mapID : Player().maxMapID) - firstMap, 0)));
  OlderPanel::Show();
}

void MapChoosePanel::UpdateShow() {
  std::vector<MapChooseItemUI::Entry> open;
  for (const auto [id, map] : Tables().mapData)
    if (map->type == MapType::Tavrin && (id == firstMap || id <= Player().maxMapID))
      open.push_back({open.size() + 1, map});
  const MapData* here = Tables().mapData.Find(Player().mapID);
  myPaimingText.SetText(here ? fmt::format("当前地图：{}（Lv.{}）", here->name, here->level) : "");
  worldText.SetText(Player().XianFanMapFlag == 1 ? "当前位面：仙界" : "当前位面：人间");
  const std::span page = pages.Of(open);
  shown.assign(page.begin(), page.end());
  listGo.Fill(shown, &MapChooseItemUI::SetInfo);
  for (const Button* key : {&firstBtn, &finalBtn}) key->SetActive(open.size() > perPage);
}

void MapChoosePanel::OnMapClick(int row) {
  const MapData& map = *shown.at(row).map;
  if (map.mapID == Player().mapID) return MessageManger::Show("正处于当前地图，无需切换");
  if (!Fights::CheckCurrentFight(CombatManner::ChangeMap)) return;
  if (Player().maxMapID < map.mapID && (Player().maxMapID != 0 || map.mapID != firstMap))
    return MessageManger::Show("该地图尚未通关，无法切换");
  Fights::ChanggeMap(map);
  Hide();
}

void MapChoosePanel::OnChangeWorldBtn() {
  constexpr int toOtherRealm = 13, lastMortalRealm = 72;
  if (Player().XianFanMapFlag == 0 && Player().jingjieLevel <= lastMortalRealm)
    return MessageManger::Show("成仙后方可前往仙界！");
  Model().CTosCastleNpcOP(toOtherRealm, {gatekeeper, Player().XianFanMapFlag == 0 ? 1 : 0}, {});
}
