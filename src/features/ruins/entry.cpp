// Lets the player enter and leave a ruin (yiji), a dungeon with a map of cells.

#include "config/counted.h"
#include "config/item.h"
#include "config/worldmap.h"
#include "core/AudioSourceManager.h"
#include "core/MessageManger.h"
#include "engine/Scenes.h"
#include "engine/Stage.h"
#include "features/combat/Fights.h"
#include "features/ruins/MyTileMapManager.h"
#include "features/ruins/TileMapInfoPanel.h"
#include "features/ruins/YiJiInfoPanel.h"
#include "login/LoginPanel.h"
#include "player/InventoryItem.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* scene = "tilemap";

PlayerInfoForSocket& State() {
  return *PlayerInfoForSocket::_instance;
}

void MakeRuinScene(SceneObject& root) {
  root.Make("music").Add<AudioSourceManager>();
  MyLauncher::MakeFor(scene);
  for (const char* panel : {"MyTileMapManager", "TileInfoPanel"}) MyLauncher::Show(panel);
}

// Puts a find into the bag of this ruin, on the stack of the same items if there is one.
void AddToBag(const ItemInfo& item) {
  auto& bag = State().yijiwarItemList;
  for (const auto& stack : bag)
    if (stack->invetory->id == item.id) {
      stack->count += item.count;
      return;
    }
  const auto stack = std::make_shared<InventoryItem>();
  stack->invetory = &Tables().inventory[item.id];
  stack->count = item.count;
  bag.push_back(stack);
}

void SetBag(const std::vector<ItemInfo>& items) {
  State().yijiwarItemList.clear();
  for (const ItemInfo& item : items) AddToBag(item);
}

void TellFind(const Inventory& item, int64_t count) {
  MessageManger::Show(fmt::format("获得：{} x{}", item.name, count));
}

// Tells what the player has found since his bag was `before`, or that he has lost everything.
void TellChanges(const std::vector<Shared<InventoryItem>>& before) {
  const auto& bag = State().yijiwarItemList;
  if (bag.empty() && !before.empty()) MessageManger::Show("战利品尽失");
  for (const auto& stack : bag) {
    const auto old = std::ranges::find(before, stack->invetory, &InventoryItem::invetory);
    const int64_t countBefore = old == before.end() ? 0 : (*old)->count;
    if (stack->count > countBefore) TellFind(*stack->invetory, stack->count - countBefore);
  }
}

const char* NameOf(WorldMapType type) {
  if (type == WorldMapType::SoloRelic) return "单人遗迹";
  if (type == WorldMapType::WorldRelic) return "全服遗迹";
  return type == WorldMapType::TeamRelic ? "组队遗迹" : "";
}

// Returns the realms in which a player can enter the ruin, such as 筑基一层-金丹九层.
std::string RealmsFor(const CastleData& ruin) {
  if (ruin.jingjieLv == 0) return "无境界限制";
  const bool hasLimit = ruin.maxJingJieLv > 0;
  return fmt::format("{}-{}", ToolManager::RealmName(ruin.jingjieLv),
                     hasLimit ? ToolManager::RealmName(ruin.maxJingJieLv) : "大罗金仙");
}

void ForgetVisit() {
  auto& player = State();
  player.dic_BackMapInfo.clear();
  player.yijiwarItemList.clear();
  player.TilePlayerPosInfo = {};
  Model().ClearCacheMoveMsgList();
}

// The player has left the ruin. `loot` is what he has brought back from there.
void OnLeft(const std::vector<ItemInfo>& loot) {
  MessageManger::ShowInventory(loot);
  // He can leave before the replay of a lost fight ends. Then he hasn't heard of his loss yet.
  const bool hasLostLoot = loot.empty() && !State().yijiwarItemList.empty();
  if (hasLostLoot) MessageManger::Show("战利品尽失");
  // If the connection broke meanwhile, the reconnect has already brought him to the game's scene.
  const bool isStillInRuin = State().TilePlayerPosInfo.enterYiJiID != 0;
  ForgetVisit();
  if (isStillInRuin) LoginPanel::LoadGame();  // opens the game's scene
}

}  // namespace

// --- The panel before a visit ---

void YiJiInfoPanel::Show(int castleID) {
  id = castleID;
  Panel::Show();
}

// Describes a ruin and what a visit costs. In the table, a tip of "0" stands for no text.
void YiJiInfoPanel::UpdateShow() {
  const CastleData* row = Tables().castleData.Find(id);
  prodeBtn.SetActive(row);
  if (!row) return;
  std::string cost;
  for (auto [item, count] : Counted(row->ids, row->nums))
    cost += fmt::format("{}x{} ", Tables().inventory[item].name, count);
  const auto orNone = [](const std::string& tip) { return tip == "0" ? "无" : tip; };
  view.SetPicture("scene " + row->name);
  infoText[1].SetText(row->name);
  infoText[2].SetText(NameOf(row->type));
  infoText[3].SetText(cost.empty() ? "无" : cost);
  infoText[4].SetText(RealmsFor(*row));
  infoText[5].SetText(row->jingliCost ? fmt::format("{}点精力/每步", row->jingliCost) : "无消耗");
  infoText[6].SetText(orNone(row->jiesuoTips));
  infoText[7].SetText(orNone(row->chanchuTips));
  desc.SetText("描述：" + row->desc);
}

// Returns why the player can't enter the ruin, or an empty text.
std::string YiJiInfoPanel::WhyNoVisit() const {
  const CastleData* row = Tables().castleData.Find(id);
  if (!row) return "";  // without a ruin the button isn't visible
  const int realm = Player().jingjieLevel;
  const bool isForSomeRealms = row->jingjieLv != 0;
  if (isForSomeRealms && realm < row->jingjieLv) return "境界不足";
  if (isForSomeRealms && row->maxJingJieLv > 0 && realm > row->maxJingJieLv)
    return "道友，你的法力太过于深厚";
  for (auto [item, count] : Counted(row->ids, row->nums))
    if (Player().ComputeInventoryNum(item, &Player().daojuItemList) < count) return "道具数量不足";
  return "";
}

void YiJiInfoPanel::OnProdeBtnClick() {
  if (!Fights::CheckCurrentFight(CombatManner::ChangeMap)) return;
  Model().CTosEnterYiJi(Tables().castleData[id].param1).ShowMask();
}

// --- Messages from the server ---

// Opens the ruin when the player has entered it, or when he was still inside at his login.
void LogicModel::STocEnterYiJi(const TocEnterYiJi& reply) {
  if (!reply.bSuccess) return;
  auto& visit = State().TilePlayerPosInfo;
  const bool isKnownVisit = visit.enterYiJiID == reply.yijiId;
  const auto bagBefore = State().yijiwarItemList;
  const bool isLogin = GetLoginGameStatus();
  visit.enterYiJiID = reply.yijiId;
  visit.is_Reconnection = isLogin;
  SetBag(reply.items);
  if (!isLogin) {
    State().dic_BackMapInfo.clear();  // he hasn't changed anything in the ruin yet
    return Stage::Get().scenes.Load(scene);
  }
  // Messages about his latest finds may have been lost with the connection.
  if (isKnownVisit) TellChanges(bagBefore);
  // Requests what he has already changed on his floor. The reply opens the ruin.
  CTosUpdateTileInfos(visit.YiJiMinMapId);
}

// Shows the player's floor as the server remembers it, with all that he has changed there. The
// client requests this only if the visit was interrupted. Otherwise, it remembers floors itself.
void LogicModel::STocUpdateTileInfos(const TocUpdateTileInfos& reply) {
  auto& player = State();
  player.dic_BackMapInfo.clear();
  for (const TileInfo& tile : reply.infos)
    player.dic_BackMapInfo[tile.id] = std::make_shared<TileInfo>(tile);
  auto& visit = player.TilePlayerPosInfo;  // his floor and cell, which the server has sent before
  visit.is_Reconnection = true;            // the map opens where he is, and requests other floors
  const bool isMapOpen = Stage::Get().scenes.Active() == scene && MyTileMapManager::_instance;
  if (!isMapOpen) return Stage::Get().scenes.Load(scene);  // opens the map, which draws the floor
  cacheMoveMsgList.clear();  // the player's place already includes those steps
  TileMapInfoPanel::_instance->Forget(visit.YiJiMinMapId);  // the client's old state of this floor
  MyTileMapManager::_instance->LoadNextMap(visit.YiJiMinMapId, Cell{visit.posx, visit.posy});
}

// Saves where the player is in the ruin, and his health there.
void LogicModel::STocUpdateTileMapPlayersPos(const TocUpdateTileMapPlayersPos& reply) {
  auto& visit = State().TilePlayerPosInfo;
  visit.posx = reply.x;
  visit.posy = reply.y;
  visit.YiJiMinMapId = reply.mapID;
  visit.hpInfo = reply.hpInfo ? std::make_shared<FightHpInfo>(*reply.hpInfo) : nullptr;
  Notifier::Notify(PlayerChange::Ruins);
}

// The server has allowed the player one step. If a fight is being replayed, he takes it later.
void LogicModel::STocTileMapPlayerMove(const TocTileMapPlayerMove& reply) {
  if (!reply.bSuccess || !MyTileMapManager::_instance) return;
  cacheMoveMsgList.push_back(reply);
  if (!TileMapInfoPanel::_instance->GetIsFighting()) ClearCacheMoveMsgList();
}

// Carries out the steps that the server has allowed while the player watched a fight.
void LogicModel::ClearCacheMoveMsgList() {
  for (const TocTileMapPlayerMove& move : std::exchange(cacheMoveMsgList, {}))
    if (MyTileMapManager::_instance && State().TilePlayerPosInfo.enterYiJiID)
      MyTileMapManager::_instance->NetMove(move.dir);
}

void LogicModel::STocFightTileMapMonste(const TocFightTileMapMonster& reply) {
  if (TileMapInfoPanel::_instance && reply.fightInfo) TileMapInfoPanel::_instance->Show(reply);
}

// Saves how strong the monsters of a cell still are, and puts found treasures into the bag.
void LogicModel::STocUpdateTileDataResultInfo(const TocUpdateTileDataResultInfo& reply) {
  // Without an open map, nothing is saved. The server sends all cells when the map opens again.
  if (reply.info && TileMapInfoPanel::_instance)
    TileMapInfoPanel::_instance->SetMonsterEffect(reply.tileDataID, reply.info->monsters);
  if (!reply.treasure) return;
  for (const ItemInfo& item : reply.treasure->items) {
    TellFind(Tables().inventory[item.id], item.count);
    AddToBag(item);
  }
  Notifier::Notify(PlayerChange::Ruins);  // redraws the bag
}

// The player has explored a cell, or talked to a person there. Both can trigger events.
void LogicModel::STocDoTileMapEvent(const TocDoTileMapEvent& reply) {
  if (!MyTileMapManager::_instance) return;
  MyTileMapManager& map = *MyTileMapManager::_instance;
  map.mode = PlayerMode::Idle;
  if (!reply.bSuccess) return;
  if (reply.doType == MeetingOf::Tile) return map.TileEvent(Tables().tiledata[reply.tiledataID]);
  // In a ruin, the player can only give a person the first of the possible answers. If its type is
  // TileMap, it triggers an event.
  const npcDialogueData* words = Tables().npcDialogueData.Find(reply.chosenID);
  if (!words || words->type.empty() || words->param.empty()) return;
  if (words->type[0] == ChosenType::TileMap)
    TileMapInfoPanel::_instance->NpcEvent({words->param[0]});
}

// Tells the content of the player's bag in the ruin, or replies to his request to leave the ruin.
void LogicModel::STocYiJiOp(const TocYiJiOp& reply) {
  if (reply.optype == VisitOp::TellBag) {  // pushed by the server at any time
    if (reply.bSuccess) SetBag(reply.items);
    return Notifier::Notify(PlayerChange::Ruins);
  }
  // If the server doesn't let him leave, he can walk on through the ruin.
  if (MyTileMapManager::_instance) MyTileMapManager::_instance->mode = PlayerMode::Idle;
  if (reply.bSuccess && reply.optype == VisitOp::Leave) OnLeft(reply.items);
}

void RegisterRuins() {
  Scenes::Add(scene, MakeRuinScene);
  MyLauncher::Add<MyTileMapManager>("MyTileMapManager").On(Layer::Ground).MadeWith(scene);
  MyLauncher::Add<YiJiInfoPanel>("YiJiInfoPanel", "遗迹");
  RegisterRuinPanels();
}
