#include "features/ruins/panels.h"

#include "config/item.h"
#include "config/worldmap.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/map/npcoptions.h"
#include "features/ruins/MyTileMapManager.h"
#include "features/ruins/TileMapInfoPanel.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Lets the player move through the ruin again. He can't while he explores a cell.
void LetPlayerMove() {
  if (MyTileMapManager::_instance) MyTileMapManager::_instance->mode = PlayerMode::Idle;
}

}  // namespace

void OnClosaeBtnClick() {
  Model().CTosYiJiOp(VisitOp::Leave).ShowMask();
}

void ExploreTile(const TileData& tile) {
  Model().CTosDoTileMapEvent(MeetingOf::Tile, /*npcID=*/0, /*chosenID=*/0, tile.tileID);
}

void RequestEventOf(const CastleNpcData& person, int words) {
  Model().CTosDoTileMapEvent(MeetingOf::Person, person.id, words, /*tiledataID=*/0);
}

// --- The bar ---

void TileInfoPanel::OnCreate() {
  UpdateOn({PlayerChange::Ruins, PropCouple::JingLi, PropCouple::yijipackAgeNumMax});
  Bootstrap::SetWindowHeight(Object(), 1);
}

// Shows the player's health, place and bag in the ruin.
void TileInfoPanel::UpdateShow() {
  // During the replay of a fight, the new health would reveal the result.
  if (TileMapInfoPanel::_instance && TileMapInfoPanel::_instance->GetIsFighting()) return;
  const auto& visit = Player().TilePlayerPosInfo;
  const auto& hero = Player().character01;
  const float hpMax = hero ? hero->tianjiHp : 0, mpMax = hero ? hero->tianjiMp : 0;
  const float hp = visit.hpInfo ? float(visit.hpInfo->hp) : hpMax;
  const float mp = visit.hpInfo ? float(visit.hpInfo->mp) : mpMax;
  photo.SetPicture("head " + Player().GetPlayerIconName());
  nameText.SetText(PlainText(hero ? Player().playerName : ""));
  hpText.SetText("生命：{:.0f}/{:.0f}\n真元：{:.0f}/{:.0f}", hp, hpMax, mp, mpMax);
  mapText.SetText(MyTileMapManager::_instance ? MyTileMapManager::_instance->mapName : "");
  posText.SetText("遗迹：({},{})", visit.posx, visit.posy);
  bagText.SetText("包裹：{}/{}", Player().yijiwarItemList.size(), Player().yijipackAgeNumMax);
  jingliText.SetText("精力：{}点", Player().JingLi);
}

namespace {

// The dialog that asks the player whether he really wants to leave the ruin.
class TileMapSurePanel final : public SinglePanel<TileMapSurePanel> {
 public:
  void Show(const std::string& title, const std::string& text, Callback<> sure) {
    titleText.SetText(title);
    descText.SetText(text);
    action = std::move(sure);
    Panel::Show();
  }

 private:
  using Panel::Show;
  void OnSureBtnClick() {
    Hide();
    action();
  }

  Label titleText{this, "title"};
  Label descText{this, "desc"};
  Button cancelBtn{this, "keys/cancelBtn", [this] { Hide(); }, "取消"};
  Button sureBtn{this, "keys/sureBtn", &TileMapSurePanel::OnSureBtnClick, "确定"};

  Callback<> action;
};

}  // namespace

void TileInfoPanel::OnBackBtnClick() {
  TileMapSurePanel::Instance().Show("回城",
                                    "确定现在回城吗？\n活着回城，可以带回战利品！\n"
                                    "死亡回城后将失去所有战利品!",
                                    {&Model(), [] { OnClosaeBtnClick(); }});
}

// --- The player's cell ---

void TileNpcItemUI::SetInfo(const CastleNpcData* person) const {
  icon.SetPicture("head " + person->name);
  name.SetText(person->name);
  SetChosen(false);
}

void TileEventPanel::OnCreate() {
  Bootstrap::SetWindowHeight(Object(), -1);
}

// Shows what the player can do on his cell: talk to these people, or explore the place, if any.
void TileEventPanel::Show(const std::vector<int32_t>& people, const TileData* place) {
  tile = place;
  persons.clear();
  for (const int id : people)
    if (const CastleNpcData* person = Tables().castleNpcData.Find(id)) persons.push_back(person);
  gridIndex = 0;
  sliderTime = -1;  // the bar of a search isn't running
  Panel::Show();
}

// Shows the people on the player's cell and what the chosen one says, or describes the place.
void TileEventPanel::UpdateShow() {
  const bool isExploring = sliderTime >= 0;
  progress.SetActive(isExploring);
  probeBtn.SetActive(!isExploring);
  listNpc.Fill(persons, &TileNpcItemUI::SetInfo);
  if (persons.empty()) return ShowPlace();
  listNpc[gridIndex].SetChosen(true);
  // Shows the person's first words. The button has the player's reply.
  const CastleNpcData& person = *persons[gridIndex];
  const npcDialogueData* words = Tables().npcDialogueData.Find(person.startID);
  title.SetText(person.name);
  desc.SetText(words ? words->npcWord : "");
  probeBtn.SetText(words && !words->text.empty() ? words->text[0] : "探索");
}

// Names what is on the player's cell, such as a chest, or the ground. Always describes the ground.
void TileEventPanel::ShowPlace() {
  const MyTile* ground =
      MyTileMapManager::_instance ? MyTileMapManager::_instance->ReturnPlayerPosBg() : nullptr;
  const std::string nameOfGround = ground ? ground->TileName : "";
  title.SetText(tile ? tile->name : nameOfGround);
  desc.SetText(ground ? ground->Tiledesc : "");
  probeBtn.SetText("探索");
}

void TileEventPanel::OnPersonClick(int index) {
  gridIndex = static_cast<size_t>(index);
  UpdateShow();
}

void TileEventPanel::OnProbeBtnClick() {
  if (!MyTileMapManager::_instance || MyTileMapManager::_instance->mode != PlayerMode::Idle) return;
  if (Model().Awaits<TosTileMapPlayerMove>()) return;  // the reply takes him to another cell
  MyTileMapManager::_instance->mode = PlayerMode::Fight;
  sliderTime = 0;
  UpdateShow();
}

// Fills a bar while the player explores his cell. When the bar is full, requests what he finds.
void TileEventPanel::OnFrame(float seconds) {
  constexpr float sliderMaxTime = 2;
  if (sliderTime < 0) return;
  sliderTime += seconds;
  slider.Set(sliderTime, sliderMaxTime);
  if (sliderTime < sliderMaxTime) return;
  sliderTime = -1;
  UpdateShow();  // shows the button again, in place of the bar
  Explore();
}

// Explores the cell, or talks to the chosen person there.
void TileEventPanel::Explore() {
  if (!persons.empty()) return AnswerPerson();
  if (tile) return ExploreTile(*tile);  // the player can't move until the server has replied
  MessageManger::Show("啥都没有");
  LetPlayerMove();
}

// Gives the chosen person the player's answer: the first one in the table, which the button shows.
void TileEventPanel::AnswerPerson() {
  const CastleNpcData& person = *persons.at(gridIndex);
  const npcDialogueData* words = Tables().npcDialogueData.Find(person.startID);
  const bool hasAnswer = words && !words->type.empty();
  const bool triggersEvent = hasAnswer && words->type[0] == ChosenType::TileMap;
  // An event may change the map, so the player can't move until the server has replied.
  if (triggersEvent) return RequestEventOf(person, words->id);
  LetPlayerMove();
  if (hasAnswer) CarryOutAnswer(person, *words);
}

// Does what the answer leads to, for example shows the person's next words.
void TileEventPanel::CarryOutAnswer(const CastleNpcData& person, const npcDialogueData& words) {
  const auto stayOpen = [] {};  // this panel is always below the map
  RunNpcOption({.npcId = person.id,
                .say = [this](const npcDialogueData& next) { desc.SetText(next.npcWord); },
                .back = [this] { UpdateShow(); },
                .close = stayOpen,
                .leave = stayOpen},
               words.type[0], words.param.empty() ? 0 : words.param[0]);
}

// --- Monsters and fights ---

// Shows the strength of the monsters on this cell.
void FightInfoPanel::Show(const TileMonster& monster, Cell cell) {
  nameText.SetText(monster.monsterName);
  hpBar.Set(double(monster.hp), double(monster.sumHp));
  hpText.SetText("{}", monster.hp);
  mpBar.Set(double(monster.mp), double(monster.sumMp));
  mpText.SetText("{}", monster.mp);
  xianyuanText.SetText("{}", monster.xianyuan);
  Panel::Show();
  if (const auto map = MyTileMapManager::_instance) PlaceNear(map->GridPosTrunLoacalPos(cell));
}

// Places the window above the monsters, or below them if it would cover the bar at the top.
void FightInfoPanel::PlaceNear(Vec2 monsters) const {
  constexpr float distance = 150;  // between the monsters and the middle of the window
  constexpr float halfWidth = 180, halfHeight = 90, barAtTop = 200;
  const Rect screen = Object().ScreenRect();
  const Vec2 fromMiddle = monsters - screen.Center();
  const float farthestRight = screen.size.x / 2 - halfWidth;
  const float highest = screen.size.y / 2 - barAtTop - halfHeight;
  const bool fitsAbove = fromMiddle.y + distance < highest;
  card.Object().SetPosition({std::clamp(fromMiddle.x, -farthestRight, farthestRight),
                             fromMiddle.y + (fitsAbove ? distance : -distance)});
}

// The log covers the map, so a tap anywhere closes it.
void YijiComBatInfoTextPanel::OnCreate() {
  for (SceneObject* area : {&Object(), &list.Object()})
    area->GetOrAdd<TouchArea>().tapped.Add({this, &YijiComBatInfoTextPanel::Hide});
  none.SetActive(lines->empty());
  Bootstrap::SetWindowHeight(Object(), -1);
}

void YijiComBatInfoTextPanel::Add(const std::string& line) {
  Instance().none.SetActive(false);
  Instance().log.Add(line);
}

void YijiComBatInfoTextPanel::AddSmall(const std::string& line) {
  Add(TextManager::SetSize(line, 16));
}

namespace {

// The page with the items that the player has found in a ruin or brought along.
class TilePackagePanel final : public SinglePanel<TilePackagePanel> {
 public:
  void Show() override {
    tabs.Choose(0);
    Panel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Ruins}); }
  void OnItemClick(int index) {
    PackageInventoryInfo::Instance().Show(list_ItemInfo.at(static_cast<size_t>(index)));
  }

  class Item final : public Component {
   public:
    void SetInfo(const Shared<InventoryItem>& item) const {
      icon.Show(*item);
      name.SetText(item->invetory->name);
    }

   private:
    ItemIcon icon{this, "icon"};
    Label name{this, "name"};
  };

  enum Tab { Found, Brought };
  Choice tabs{
      this, {{"menu/Btn01", "战利品"}, {"menu/Btn02", "随身之物"}}, &TilePackagePanel::UpdateShow};
  Rows<Item> items{this, "list", &TilePackagePanel::OnItemClick, 4};
  Label numText{this, "numText"};
  Label empty{this, "empty"};

  std::vector<Shared<InventoryItem>> list_ItemInfo;
};

// Lists what the player has found in the ruin, or what he has brought with him.
void TilePackagePanel::UpdateShow() {
  list_ItemInfo.clear();
  if (tabs.Chosen() == Found) list_ItemInfo = Player().yijiwarItemList;
  if (tabs.Chosen() == Brought)
    for (const auto& [index, item] : Player().daojuItemList)
      if (item->invetory->bBringYiJi == 1) list_ItemInfo.push_back(item);
  items.Fill(list_ItemInfo, &Item::SetInfo);
  // On both pages, a list with more items than there are places counts as a full bag.
  const int places = Player().yijipackAgeNumMax;
  const int filled = std::min(static_cast<int>(list_ItemInfo.size()), places);
  numText.SetText("行囊：{}/{}", filled, places);
  empty.SetActive(list_ItemInfo.empty());
}

}  // namespace

// These panels are created with the map of a ruin, to receive events before they are first shown.
void RegisterRuinPanels() {
  constexpr const char* scene = "tilemap";
  MyLauncher::Add<TileInfoPanel>("TileInfoPanel").On(Layer::Bar).MadeWith(scene);
  MyLauncher::Add<TileEventPanel>("TileEventPanel").On(Layer::Bar).MadeWith(scene);
  MyLauncher::Add<YijiComBatInfoTextPanel>("YijiComBatInfoTextPanel")
      .On(Layer::Bar)
      .MadeWith(scene);
  MyLauncher::Add<FightInfoPanel>("FightInfoPanel").On(Layer::Bar).MadeWith(scene);
  MyLauncher::Add<TilePackagePanel>("TilePackagePanel").On(Layer::Dialog).MadeWith(scene);
  MyLauncher::Add<TileMapSurePanel>("TileMapSurePanel").On(Layer::Question).MadeWith(scene);
}
