#include "features/cultivation/CharacterPanelUI.h"

#include <set>

#include "config/cultivationrows.h"
#include "config/interface.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "engine/Screen.h"
#include "features/equipment/equipment.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "rules/realms.h"
#include "ui/screen.h"

namespace {

std::string NumberText(double value) {
  if (value == std::trunc(value)) return fmt::format("{:.0f}", value);
  return fmt::format("{:.7g}", value);  // attributes are floats, which have about seven digits
}

// Moves the rows of equipment and treasures apart by `distance`. The last one takes along the power
// below it.
void MoveEquipment(SceneObject& page, float distance) {
  const std::vector<const char*> rows[] = {
      {"equipBtnList/ringEquip", "equipBtnList/clothEquip"},
      {"equipBtnList/braceletEquip", "equipBtnList/trousersEquip"},
      {"equipBtnList/necklackEquip", "equipBtnList/shoesEquip"},
      {"fabaoList", "PowerBg"}};
  float way = 0;
  for (const auto& row : rows) {
    way += distance;
    for (const char* path : row)
      page.At(path).Arrange([way](Placement& place) { place.position.y -= way; });
  }
}

}  // namespace

void CharacterPanelUI::OnCreate() {
  using enum EquipType;
  const std::pair<const char*, EquipType> places[] = {
      {"equipBtnList/weaponEquip", Weapon},
      {"equipBtnList/ringEquip", Ring},
      {"equipBtnList/braceletEquip", Bracelet},
      {"equipBtnList/necklackEquip", Necklace},
      {"equipBtnList/clothEquip", Cloth},
      {"equipBtnList/trousersEquip", Trousers},
      {"equipBtnList/shoesEquip", Shoes},
      {"equipBtnList/helmEquip", Helm},
      {"fabaoList/fabaoEquip", MagicWeapon},
      {"fabaoList/fabaoPeijianEquip01", MagicWeaponPart01},
      {"fabaoList/fabaoPeijianEquip02", MagicWeaponPart02}};
  for (const auto& [path, type] : places) slots.emplace(type, Nested<EquipdBtn>(this, path));
  SpreadOut();
  AddGuides();
  UpdateOn(
      {PlayerChange::Characters, PlayerChange::Combat, PlayerChange::Bag, PlayerChange::Title});
}

// Lets the tutorial point at some buttons. The last two open a panel once they are unlocked.
void CharacterPanelUI::AddGuides() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::Weapon, slots.at(EquipType::Weapon)->GetBtn());
  const auto open = [this](const char* panel) {
    return Callback<>{this, [panel] { MyLauncher::Show(panel); }};
  };
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::HuanZhuang, qiehuanBtn,
                               open("YiJianHuanZhuangPanel"));
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::Skill, skillBtn, open("SkillPanel"));
}

// Shows the player's character with his equipment, attributes, combat power and ranks.
void CharacterPanelUI::UpdateShow() {
  if (!Player().character01) return;
  photo->ShowPlayer();
  const std::string terrace = Portrait::TerraceOf(Player().jingjieLevel);
  moon.SetPicture(terrace);
  wall.SetPicture("wall-below " + terrace);
  UpdateShowEquip();
  ShowStats(Player().character01->battleProperty);
  powerText.SetText("{}", Player().character01->GetOverAllPower());
  ShowRanks();
}

// Shows the character's most important attributes. The attack is the average of its range.
void CharacterPanelUI::ShowStats(const BattleProperty& stats) {
  // Only the large values are rounded down. Bonuses give the others fractions that matter.
  const std::pair<const char*, double> lines[] = {
      {"攻击", std::trunc(stats._atkMin * 0.5f + stats._atkMax * 0.5f)},
      {"气血", std::trunc(stats._hpMax)},
      {"真元", std::trunc(stats._magicMax)},
      {"防御", std::trunc(stats._crdt)},
      {"臂力", stats._str},
      {"身法", stats._agi},
      {"经脉", stats._jingm},
      {"内息", stats._int},
      {"体魄", stats._con},
      {"罡气", stats._gangq},
      {"福缘", stats._lucky},
      {"速度", stats._speed}};
  constexpr int lastMain = 4;  // The first four are larger, and have emblems in the template.
  int number = 1;
  for (const auto& [name, value] : lines) {
    const bool isMain = number <= lastMain;
    const std::string label = TextManager::SetColor(fmt::format("{}：", name), "F0D9A4");
    proTextList[number].SetText(TextManager::SetSize(label, isMain ? 19 : 17) + NumberText(value));
    ++number;
  }
}

// Shows the player's title, his rank in chivalry (xiayi), and the name of his level.
void CharacterPanelUI::ShowRanks() {
  const auto& title = Player().dressChenghaoItem;
  chenghaoImage.SetActive(title && title->chenghaoData);
  if (title && title->chenghaoData) chenghaoText.SetText(title->chenghaoData->name);
  const XiayiData* chivalry = Tables().xiayiData.Find(Player().xiayiLv);
  xiayiImage.SetActive(Player().xiayiValue >= 1 && chivalry);
  if (chivalry) xiayiText.SetText(chivalry->name);
  const XiuweiData* experience = Tables().xiuweiData.Find(Player().level);
  jingjieText.SetText(experience ? experience->name : "");
}

// Highlights empty slots for which the bag contains equipment.
void CharacterPanelUI::UpdateShowEquip() {
  const CharacterData& character = *Player().character01;
  std::set<EquipType> wearable;
  for (const auto& [index, piece] : Player().inventoryItemlist)
    if (MayWear(*piece, character)) wearable.insert(piece->invetory->EquipType);
  for (const auto& [type, slot] : slots) {
    slot->SetInventoryItem(type, Player().character01);
    slot->SetCanEquip(wearable.contains(type));
  }
}

// Spreads the parts of the page over the whole height of tall screens. About half of the additional
// height is for the equipment and the portrait beside it, the rest for the attributes below them.
void CharacterPanelUI::SpreadOut() {
  const float additional = std::max(0.0f, MyUiManger::HeightOfPage(Object()) - Screen::leastHeight);
  constexpr float shareOfGap = 0.13f;  // There are five rows, with four gaps between them.
  const float perGap = shareOfGap * additional, forEquipment = 4 * perGap;
  MoveEquipment(Object(), perGap);
  EnlargeTerrace(forEquipment);
  // The background of the attributes stretches with the page, so it has grown by all of the
  // additional height. Its upper edge moves down, to make room for the equipment. Its lower edge
  // moves up a little, so that one sees more of the wall.
  const float forWall = 0.16f * additional;
  Object().At("proBg").Arrange([=](Placement& place) {
    place.size.y -= forEquipment + forWall;
    place.position.y += (forWall - forEquipment) / 2;  // the position of its centre
  });
  for (const Button* button :
       {&skillBtn, &chenghaoBtn, &jingjieBtn, &fabaoBtn, &fashenEquipBtn, &gubaoBtn})
    button->Object().Arrange([=](Placement& place) { place.position.y += forWall / 2; });
  PlaceStats();
}

// Makes the terrace higher by `additional`, and its picture as much larger. The player grows with
// it, until he nearly touches the equipment. His feet stay at their place on the floor.
void CharacterPanelUI::EnlargeTerrace(float additional) {
  constexpr float floor = 391;  // how far the place for his feet is below the terrace's upper edge
  const float growth = 1 + additional / moon.Object().GetPlacement().size.y;
  const float floorSinks = floor * (growth - 1);
  for (SceneObject* object : {&Object().At("charPhoto"), &moon.Object()})
    object->Arrange([=](Placement& place) { place.size.y += additional; });
  Object().At("charPhoto/photo").Arrange([=](Placement& player) {
    constexpr float mostGrowth = 1.2f, partAboveFeet = 0.95f;  // of his picture
    const float ownGrowth = std::min(growth, mostGrowth);
    const float feetSink = partAboveFeet * player.size.y * (ownGrowth - 1);
    player.position.y -= floorSinks - feetSink;
    player.size = player.size * ownGrowth;
  });
}

// Spreads the attributes over the height of their background: two rows with the most important
// ones, with a button beside both, a line, and two rows with the others.
void CharacterPanelUI::PlaceStats() {
  const std::pair<float, std::vector<const char*>> rows[] = {
      // with their height, from 0 to 1
      {0.757f, {"plate01", "plate02", "pro01", "pro02"}},
      {0.643f, {"Button"}},
      {0.528f, {"plate03", "plate04", "pro03", "pro04"}},
      {0.385f, {"rule"}},
      {0.275f, {"pro05", "pro06", "pro07", "pro08"}},
      {0.135f, {"pro09", "pro10", "pro11", "pro12"}}};
  for (const auto& [height, names] : rows)
    for (const char* name : names)
      Object().At("proBg").At(name).Arrange([height = height](Placement& place) {
        place.anchorMin.y = place.anchorMax.y = height;
        place.pivot.y = 0.5f;
        place.position.y = 0;
      });
}

std::string CharacterPanelUI::WhyNoBody() {
  return Player().jingjieLevel <= lastMortalRealm ? "道友，渡劫以上方可凝聚法身" : "";
}

std::string CharacterPanelUI::WhyNoAncient() {
  const GameParam* isOpen = Tables().gameparam.Find(21);
  if (!isOpen || std::atoi(isOpen->param1.c_str()) == 0) return "古宝系统暂未开放！";
  constexpr int firstGoldenCore = 18;
  return Player().jingjieLevel < firstGoldenCore ? "道友，金丹以上方开启古宝系统" : "";
}
