#include <algorithm>

#include "config/character.h"
#include "config/counted.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "engine/Tween.h"
#include "features/cultivation/Portrait.h"
#include "features/guide/YinDaoManager.h"
#include "features/partners/HuobanInfoPanel.h"
#include "features/partners/partners.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "player/worlds.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/lineup.h"
#include "rules/partnergrowth.h"
#include "rules/realms.h"
#include "ui/Cost.h"
#include "ui/HeroCard.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr char joining[] = "jihuohuoban";  // the dialog that asks whether a hero shall join

// The ids of all heroes, in the order in which the page lists them.
constexpr int roster[] = {101, 102, 103, 104, 112, 105, 114, 121, 106, 113, 107, 115,
                          123, 127, 132, 133, 126, 122, 108, 109, 118, 130, 116, 124,
                          125, 117, 131, 119, 120, 110, 128, 134, 135, 129, 111};

// Two heroes can no longer be obtained, so the list only shows them to players who have them.
bool IsHidden(int hero) {
  constexpr int retired[] = {119, 120};
  return std::ranges::count(retired, hero) > 0 && !Player().characterData.contains(hero);
}

// Returns whether the player has the items for which this hero joins him.
bool WouldJoin(int hero) {
  if (Player().characterData.contains(hero)) return false;
  const CharacterLocalInfo& row = Tables().characterLocalInfo[hero];
  const bool hasPrice = !Counted(row.inventoryIDs, row.inventoryNum).empty();
  return hasPrice && Cost().Items(row.inventoryIDs, row.inventoryNum).Missing().empty();
}

std::string WhyNoReset(const CharacterData& partner) {
  if (partner.lv < leastLevelToReset) return fmt::format("{}级以下无法重置！", leastLevelToReset);
  if (Player().GetZhuanshengCharacterId() == partner.id) return "正在转生，无法重置";
  if (Player().ComputeInventoryNum(Goods::phoenixBlood, &Player().daojuItemList) < 1)
    return "重置需以凤凰之血为引，当前凤凰之血不足！\n传闻在聚宝阁中有此物的信息！";
  return "";
}

// Returns a hero's level and rebirths, and what the player can do for his growth now.
std::string GrowthText(const Shared<CharacterData>& hero) {
  std::string text = fmt::format("{}级", hero->lv);
  if (hero->zhuanshengLv > 0) text += fmt::format("·{}转", hero->zhuanshengLv);
  const std::string next = hero->IsMainCharacter() ? "" : NextGrowth(hero);
  return next.empty() ? text : text + "·" + next;
}

void ShowFigure(const Nested<Portrait>& figure, const CharacterData& hero) {
  if (hero.IsMainCharacter())
    figure->ShowPlayer();
  else
    figure->ShowPartner(hero.name);
}

// One of the three places in the party. The player can drag its hero to another place.
class DragCharItemUI final : public Component {
 public:
  void SetInfoShow(const Shared<CharacterData>& hero);
  void SetNull();
  const Shared<CharacterData>& GetCharacter() const { return character; }
  TouchArea& Area() const { return Object().GetOrAdd<TouchArea>(); }
  SceneObject& Figure() const { return photo; }

 private:
  Nested<Portrait> photo{this, "photo"};
  Group activeBg{this, "activeBg"};
  Label activeText{this, "activeBg/Text"};
  Label nameText{this, "name/Text"};
  Label zhuanshengText{this, "growth"};

  Shared<CharacterData> character;
};

// Shows a hero at his place in the party.
void DragCharItemUI::SetInfoShow(const Shared<CharacterData>& hero) {
  if (character != hero) {  // the new hero seems to step forward
    character = hero;
    photo.Object().SetScale(0.86f);
    ScaleTo(photo, 1, 0.35f).SetEase(Ease::OutBack);
  }
  const bool isPlayer = hero->IsMainCharacter();
  const std::string name = isPlayer ? PlainText(Player().playerName) : hero->name;
  nameText.SetText(TextManager::SetQualityColor(name, hero->config->quality));
  zhuanshengText.SetText(GrowthText(hero));
  ShowFigure(photo, *hero);
  photo.SetActive(true);
  // In the immortal world only partners who have ascended can fight.
  const bool hasAscended = isPlayer || hero->feishengFlag != 0;
  const bool cantFight = IsInImmortalWorld() && !hasAscended;
  activeBg.SetActive(cantFight);
  activeText.SetText(cantFight ? "未飞升\n出战无效" : "");
}

void DragCharItemUI::SetNull() {
  character = nullptr;
  photo.SetActive(false);
  activeBg.SetActive(false);
  nameText.SetText("虚位以待");
  zhuanshengText.SetText("");
}

// A card in the list of the player's heroes. The tutorial can point at its button.
class HeroItemUI final : public HeroCard {
 public:
  const Button& GetBtn() const { return btn; }

 private:
  Button btn{this, ""};
};

// The page with the player's party and the list of all heroes.
class HuobanPanel final : public SinglePanel<HuobanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void InitData();
  void LetGuidePointAtFriend();
  void ShowParty();
  void UpdateShowButton();
  void OnButtonClick(int place) { Choose(heroes.at(size_t(place))); }
  void Choose(int hero);
  Shared<CharacterData> Chosen() const { return Find(Player().characterData, chosen); }

  void OnJihuoBtnClick() {
    if (chosen == 0) return MessageManger::Show("请先选择伙伴");
    AskToJoin(chosen);
  }
  void OnFightBtnClick();
  std::string WhyNoTakeOff() const {
    const Shared<CharacterData> character = Chosen();
    if (!character) return "请先选择伙伴";
    return character->IsMainCharacter() ? "主角无法卸下" : "";
  }
  void OnTakeOffBtnClick();
  void OnChanggeBtnClick();
  static void StartSureChongZhi(const Shared<CharacterData>& character);
  void OnInfoBtnClick();

  void MakeDraggable(size_t place);
  void BeginDrag(size_t place);
  void MoveDragged(Vec2 way) const;
  void EndDrag();
  static void SwapPos(size_t oldPos, size_t newPos);

  Nested<DragCharItemUI> dragCharItemUIs[mostFighters] = {
      {this, "places/place1"}, {this, "places/place2"}, {this, "places/place3"}};
  // The picture that follows the pointer while the player drags a hero.
  Nested<Portrait> dragCharPoint{this, "places/dragCharPoint"};
  Rows<HeroItemUI> list{this, "list", &HuobanPanel::OnButtonClick, 5};
  Button jihuoBtn{this, "keys/jihuoBtn", "激活"};
  Button shangzhenBtn{this, "keys/shangzhenBtn", "出战"};
  Button xiexiaBtn{this, "keys/xiexiaBtn", &HuobanPanel::OnTakeOffBtnClick, "卸下",
                   &HuobanPanel::WhyNoTakeOff};
  Button infoBtn{this, "keys/infoBtn", "详情"};
  Button changgeBtn{this, "keys/changgeBtn", &HuobanPanel::OnChanggeBtnClick, "重置",
                    [this] { return Chosen() ? WhyNoReset(*Chosen()) : "请先选择伙伴"; }};
  Button otherBtn{this, "keys/otherBtn", [] { MyLauncher::Show("QingjiaoPanel"); }, "奇术",
                  [] {
                    constexpr int fourthLevel = GreatRealm::infantSoul + 3;
                    return Player().jingjieLevel < fourthLevel ? "奇术功能需达到元婴期四阶方可激活"
                                                               : "";
                  }};

  std::vector<int> heroes;  // the ids of the heroes in the list
  int chosen = 0;           // the id of the hero who was tapped, or 0
  int dragged = -1;         // the place from which a hero is being dragged, or -1
};

// Prepares the page where the player chooses which heroes fight beside him, and in which order.
void HuobanPanel::OnCreate() {
  for (size_t place = 0; place < std::size(dragCharItemUIs); ++place) MakeDraggable(place);
  dragCharPoint.SetActive(false);
  // The tutorial can point at these buttons, so their handlers are registered there.
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvJihuo, jihuoBtn,
                               {this, &HuobanPanel::OnJihuoBtnClick});
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvShangZhen, shangzhenBtn,
                               {this, &HuobanPanel::OnFightBtnClick});
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvXiangQingBtn, infoBtn,
                               {this, &HuobanPanel::OnInfoBtnClick});
  UpdateShowButton();
  UpdateOn({PlayerChange::Characters, PlayerChange::Level, PlayerChange::Bag});
}

void HuobanPanel::UpdateShow() {
  ShowParty();
  InitData();
  UpdateShowButton();
}

// Shows the heroes who fight, in their order.
void HuobanPanel::ShowParty() {
  std::vector<Shared<CharacterData>> fighting;
  for (const int hero : Player().chuZhanChars)
    if (const auto character = Find(Player().characterData, hero)) fighting.push_back(character);
  if (fighting.empty()) {  // the server hasn't sent their order
    for (const auto& [hero, character] : Player().characterData)
      if (character->pos > 0) fighting.push_back(character);
    std::ranges::stable_sort(fighting, {}, [](const auto& character) { return character->pos; });
  }
  for (size_t place = 0; place < std::size(dragCharItemUIs); ++place) {
    if (place < fighting.size())
      dragCharItemUIs[place]->SetInfoShow(fighting[place]);
    else
      dragCharItemUIs[place]->SetNull();
  }
}

// Fills the list of all heroes.
void HuobanPanel::InitData() {
  heroes.clear();
  for (const int hero : roster)
    if (!IsHidden(hero)) heroes.push_back(hero);
  const auto fill = [this](HeroItemUI& card, int hero) {
    card.Object().SetName(std::to_string(hero));
    card.ShowHero(hero);
    if (WouldJoin(hero)) card.SetReady("可激活");
    card.SetChosen(hero == chosen);
  };
  if (list.Count() > 0) return list.Fill(heroes, fill);  // only draws the cards again
  // Painting so many portraits takes long, so each frame adds only a few.
  constexpr size_t perFrame = 10;
  list.FillInSteps(heroes, fill, perFrame);
  LetGuidePointAtFriend();
}

// The tutorial asks the player to tap his first friend. The tap itself is handled by the list.
void HuobanPanel::LetGuidePointAtFriend() {
  const auto place = std::ranges::find(heroes, firstFriend) - heroes.begin();
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DaoLvIcon, list[size_t(place)].GetBtn(),
                               {this, [] {}});
}

void HuobanPanel::Choose(int hero) {
  chosen = hero;
  for (size_t i = 0; i < list.Count(); ++i) list[i].SetChosen(heroes[i] == chosen);
  UpdateShowButton();
}

// Shows the buttons that fit the selected hero.
void HuobanPanel::UpdateShowButton() {
  const Shared<CharacterData> character = Chosen();
  const bool fights = character && character->pos > 0;
  jihuoBtn.SetActive(chosen != 0 && !character);
  jihuoBtn.SetReady(chosen != 0 && WouldJoin(chosen));
  shangzhenBtn.SetActive(character && !fights);
  shangzhenBtn.SetReady(Player().GetposedNum() < mostFighters);
  xiexiaBtn.SetActive(fights);
  infoBtn.SetReady(chosen != 0 && chosen != CharacterData::mainCharacter);
  changgeBtn.SetActive(character && !character->IsMainCharacter());
}

// Adds the selected hero to the party, at the first free place.
void HuobanPanel::OnFightBtnClick() {
  if (Player().GetposedNum() >= mostFighters)
    return MessageManger::Show(fmt::format("最多只能上阵{}个", Numeral(mostFighters)));
  if (chosen == 0) return MessageManger::Show("请先选择伙伴");
  const Shared<CharacterData> character = Chosen();
  if (!character) return;  // he hasn't joined the player yet
  if (character->IsMainCharacter()) return MessageManger::Show("主角已经出战");
  const auto isTaken = [](int place) {
    return std::ranges::any_of(Player().characterData,
                               [=](const auto& each) { return each.second->pos == place; });
  };
  int place = 2;  // the first place in the party belongs to the player himself
  while (isTaken(place)) ++place;
  Model().CTosDaoLvShangZhen(character->index, place).ShowMask();
}

void HuobanPanel::OnTakeOffBtnClick() {
  constexpr int noPlace = 0, ownPlace = 1;
  const Shared<CharacterData> character = Chosen();
  if (character->pos == ownPlace) MessageManger::Show("干哈呢？搞错了吧！");
  Model().CTosDaoLvShangZhen(character->index, noPlace).ShowMask();
}

// The player must confirm twice, because he can't undo the reset of a partner to level 1.
void HuobanPanel::OnChanggeBtnClick() {
  const Shared<CharacterData> character = Chosen();
  std::string text =
      fmt::format("确定重置吗？重置需以凤凰之血为引，返还{}%消耗的金钱，以及进化丹，道侣之魂！",
                  percentBackOfGrowth);
  if (character->zhuanshengLv > 0)
    text += "该道侣已转生，重置不返还转生消耗材料，且神通道心将会封存，重新转生方可激活！";
  SureDialoguePanel::Show("重置道侣", text, {this, [character] { StartSureChongZhi(character); }});
}

void HuobanPanel::StartSureChongZhi(const Shared<CharacterData>& character) {
  if (const std::string why = WhyNoReset(*character); !why.empty()) return MessageManger::Show(why);
  SureDealPanel::Show("DaolvChongzhi", {_instance.Get(), [character] { character->Chongzhi(); }});
}

void HuobanPanel::OnInfoBtnClick() {
  if (chosen == 0) return MessageManger::Show("请先选择要查看的伙伴");
  if (chosen == CharacterData::mainCharacter)
    return MessageManger::Show("该角色是主角，可前往角色界面查看");
  HuobanInfoPanel::Instance().Show(chosen);
}

// --- The party's places ---

// Lets the player drag a hero to another place in the party, or tap him to select him.
void HuobanPanel::MakeDraggable(size_t place) {
  TouchArea& area = dragCharItemUIs[place]->Area();
  area.tapped.Add({this, [this, place] {
                     if (const auto& hero = dragCharItemUIs[place]->GetCharacter())
                       Choose(hero->id);
                   }});
  area.dragBegan.Add({this, [this, place] { BeginDrag(place); }});
  area.dragged.Add({this, [this](Vec2 way) { MoveDragged(way); }});
  area.dropped.Add({this, [this, place](SceneObject&) {
                      if (dragged >= 0 && dragged != int(place)) SwapPos(size_t(dragged), place);
                    }});
  area.dragEnded.Add({this, &HuobanPanel::EndDrag});
}

// Puts a picture of the hero over his figure. From then on it follows the pointer.
void HuobanPanel::BeginDrag(size_t place) {
  const Shared<CharacterData>& hero = dragCharItemUIs[place]->GetCharacter();
  if (!hero) return;
  dragged = int(place);
  ShowFigure(dragCharPoint, *hero);
  dragCharPoint.SetActive(true);
  MoveDragged(dragCharItemUIs[place]->Figure().ScreenRect().Center() -
              dragCharPoint.Object().ScreenRect().Center());
}

void HuobanPanel::MoveDragged(Vec2 way) const {
  SceneObject& picture = dragCharPoint.Object();
  picture.SetPosition(picture.GetPlacement().position + way);
}

void HuobanPanel::EndDrag() {
  dragged = -1;
  dragCharPoint.SetActive(false);
}

void HuobanPanel::SwapPos(size_t oldPos, size_t newPos) {
  std::vector<int> order = Player().chuZhanChars;
  if (oldPos >= order.size() || newPos >= order.size())
    return Log::Info("nobody stands in one of the places {} and {}", oldPos + 1, newPos + 1);
  std::swap(order[oldPos], order[newPos]);
  Model().CTosSetChuZhanCharIDs(order).ShowMask();
}

}  // namespace

void AskToJoin(int hero) {
  const CharacterLocalInfo& row = Tables().characterLocalInfo[hero];
  const std::string cost = ItemNames(Counted(row.inventoryIDs, row.inventoryNum), Ink::Quality);
  SureDialoguePanel::Show("激活伙伴", fmt::format("是否愿意花费 {} 激活该伙伴？", cost), joining,
                          {.charCfg = &row});
}

// The server sends the changed heroes before these replies, so Player() is up to date.

void LogicModel::STocDaoLvJiHuo(const TocDaoLvJiHuo& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("激活 " + Tables().characterLocalInfo[reply.id].name + " 成功");
  ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Partner, 0);
}

// A partner now fights in the party, or has left it.
void LogicModel::STocDaoLvShangZhen(const TocDaoLvShangZhen& reply) {
  if (!reply.bSuccess) return;
  const auto hero = Player().characterDataIndexForId.find(reply.id);
  if (hero == Player().characterDataIndexForId.end()) return;
  const bool fights = Player().characterData.at(hero->second)->pos > 0;
  MessageManger::Show(fights ? "出战成功！" : "卸下成功！");
}

void LogicModel::STocSetChuZhanCharIDs(const TocSetChuZhanCharIDs& reply) {
  if (reply.IsSuccess && HuobanPanel::_instance) HuobanPanel::_instance->UpdateShow();
}

// A partner was reset to level 1. Tells the player what he has got back.
void LogicModel::STocDaoLvChongZhi(const TocDaoLvChongZhi& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("金钱+" + ToolManager::NumShow(reply.backCoin));
  for (const ItemInfo& item : reply.backItems)
    MessageManger::Show(fmt::format("{}+{}", Tables().inventory[item.id].name, item.count));
  MessageManger::Show("重置成功！");
}

// Registers the page of all partners, and the question whether a new one shall join the player.
void RegisterRoster() {
  MyLauncher::Add<HuobanPanel>("HuobanPanel", "道侣");
  SureDialoguePanel::AddAction(joining, [](const Question& about) {
    const CharacterLocalInfo& hero = *about.charCfg;
    if (!Cost().Items(hero.inventoryIDs, hero.inventoryNum).CanPay("道具不足，无法激活"))
      return false;  // the dialog stays open
    Model().CTosDaoLvJiHuo(hero.id);
    MyUiManger::CloseBtnClick("PackageInventoryInfo");  // in which the player may have asked for it
    return true;
  });
}
