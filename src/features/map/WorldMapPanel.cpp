#include "features/map/WorldMapPanel.h"

#include <set>

#include "core/ToolManager.h"
#include "engine/Log.h"
#include "features/map/mapplaces.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/palace.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

using GameServerMessage::CastleInfo;

namespace {

constexpr int inkPool = 14;  // the world that the player enters from the heavenly book

Vec2 PositionOf(const CastleData& row) {
  return Vec2{row.xPos, row.yPos} * 10;
}

// Returns the Chinese character that shows the type of a place on the map.
std::string SignOf(const CastleData& row) {
  using enum WorldMapType;
  switch (row.type) {
    case GuaJiDian:
      return "野";
    case SoloFuBen:
    case DuoRenFuBen:
      return "险";
    case Npc: {
      constexpr size_t character = 3;  // bytes per Chinese character
      const bool isHall = row.prefabName.starts_with("gongdian") && row.name.size() >= character;
      return isHall ? row.name.substr(row.name.size() - character) : "镇";
    }
    case WorldRelic:
    case TeamRelic:
      return "墟";
    case SoloRelic:
    case Fairyland:
    case Entrance:
      return "洞";
    case ResourcePoint:
      return "矿";
    case GuanXingLou:
      return "星";
    case YaoYuan:
      return "药";
    case DiaoYuDian:
      return "渔";
    case HanYuChuang:
      return "玉";
    default:
      return "会";
  }
}

// Returns whether the map marks the place as locked. The game has no pages yet for the first four
// types below, so these places are always locked.
bool IsLocked(const CastleInfo& castle, const CastleData& row) {
  using enum WorldMapType;
  switch (row.type) {
    case ResourcePoint:
    case YaoYuan:
    case DiaoYuDian:
    case HanYuChuang:
      return true;
    case SoloRelic:
      return LeadsToRuin(row) && castle.openFlag == PlaceState::Locked;
    case Fairyland:
    case GuanXingLou:
      return false;
    default:
      return castle.openFlag == PlaceState::Locked;
  }
}

bool IsPlaced(const CastleData* row, int world) {
  return row && ToolManager::BCaslteFuncOpen(row->type) && row->bHide != 1 &&
         row->worldmapID == world;
}

}  // namespace

void MapCastleItemUI::SetInfo(const Shared<CastleInfo>& castle) {
  const CastleData& row = Tables().castleData[castle->id];
  Object().SetName(std::to_string(castle->id));
  Object().SetPosition(PositionOf(row));
  if (row.prefabScale > 0) Object().SetScale(static_cast<float>(row.prefabScale) / 100);
  castleName.SetText(row.name);
  sign.SetText(SignOf(row));
  image_false.SetActive(IsLocked(*castle, row));
}

bool WorldMapPanel::IsImmortal() {
  return Player().XianFanMapFlag != 0;
}

void WorldMapPanel::OpenPost() {
  MyLauncher::BaseCreatorShow("XianZhiPanel", 2);
}

void WorldMapPanel::OnCreate() {
  UpdateOn({PlayerChange::Castles});
}

void WorldMapPanel::UpdateShow() {
  const WorldMapData* world = Tables().worldMapDatas.Find(Player().newworldID);
  if (!world) Log::Warning("there is no world {}", Player().newworldID);
  changeBtn.SetText(world ? world->mapName : "");
  gongdian.SetActive(world && IsImmortal());
  for (const Button* button : {&smallBtn, &bigBtn})
    button->SetActive(world && world->scaleFlag && !IsImmortal());
  if (world) ShowPalace(*world);
  if (world && NewWorldIndex != world->id) ShowStart(*world);
  ShowCastles();
}

void WorldMapPanel::ShowStart(const WorldMapData& world) {
  constexpr int fair = 7;
  NewWorldIndex = world.id;
  map.SetPicture((world.xianfanFlag == 1 ? "cloud-land " : "land ") + world.spriteName);
  view->SetZoom(IsImmortal() || world.id == fair || world.id == inkPool ? 1 : 0.8f);
  const auto& start = world.InitLocalPostion;
  if (start.size() == 2)
    view->ShowPoint(Vec2{-1.0f * start[0], -1.0f * start[1]} * (1 / view->Zoom()));
}

void WorldMapPanel::ShowPalace(const WorldMapData& world) {
  const auto& posts = Player().XianZhiInfos;
  Shared<GameServerMessage::XianZhiInfo> post;
  if (const auto here = posts.find(world.id); here != posts.end())
    if (const auto major = here->second.find(world.major); major != here->second.end())
      post = major->second;
  touxiang.SetActive(bool(post));
  holder.SetActive(bool(post));
  ruzhuBtn.SetActive(!post);
  if (!post) return;
  const CastleData* palace = Tables().castleData.Find(post->gongdianID);
  holder.SetText("{}主\n{}", palace ? palace->name : "", PlayerName(post->name));
  portrait.SetPicture("head " +
                      PlayerInfoForSocket::GetSexIndexIconName(post->shizhuangID, post->sexID));
}

// Draws the places, and a line from each place to those that it unlocks.
void WorldMapPanel::ShowCastles() {
  shown.clear();
  std::vector<std::pair<Vec2, Vec2>> routes;
  std::set<int> reached;
  const int world = Player().newworldID;
  const auto* castles = Player().GetCastleInfos(world);
  if (castles)
    for (const auto& [id, castle] : *castles) {
      const CastleData* row = Tables().castleData.Find(id);
      if (!IsPlaced(row, world) || castle->openFlag == PlaceState::Hidden || castle->openFlag > 3)
        continue;
      shown.push_back(castle);
      for (const int next : row->activeIDs) {
        const auto opened = next > 0 ? Player().GetCastleInfo(next) : nullptr;
        const CastleData* end = opened ? Tables().castleData.Find(next) : nullptr;
        if (IsPlaced(end, world) && opened->openFlag != PlaceState::Hidden && end->bSetLine == 1 &&
            reached.insert(next).second)
          routes.push_back({PositionOf(*row), PositionOf(*end)});
      }
    }
  constexpr size_t perFrame = 10;
  lines.Fill(routes, [](MapLineItemUI& line, const auto& way) { line.Lay(way.first, way.second); });
  casteList.FillInSteps(shown, &MapCastleItemUI::SetInfo, perFrame);
}

void WorldMapPanel::OnCastleClick(int index) {
  ToolManager::OpenWordMapInfo(*shown.at(index));
}

void WorldMapPanel::Zoom(bool isIn) {
  constexpr float step = 0.1f, least = 0.25f, smallest = 0.252f;
  const float zoom = view->Zoom() + (isIn ? step : -step);
  view->SetZoom(zoom < least ? smallest : zoom);
}

void WorldMapPanel::OnBackBtnClick() {
  if (NewWorldIndex == inkPool) {
    MenuBtn::OnHomeBtnClick();
    MyLauncher::BaseCreatorShow("TianShuQiTanPanel");
  }
  Hide();
}
