#include "features/cultivation/CharacterPanelUI.h"

#include "config/cultivationrows.h"
#include "config/interface.h"
#include "config/item.h"
#include "engine/Screen.h"
#include "features/equipment/equipment.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "player/records/dress.h"
#include "rules/realms.h"
#include "ui/screen.h"

namespace {

constexpr int firstGoldenCore = 18;

}  // namespace

// Creates the slots that show the character's equipment.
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

// Lets the tutorial point at some of the buttons.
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
  int number = 1;
  for (const auto& [name, value] : lines) {
    const bool isWhole = value == std::trunc(value);
    proTextList[number].SetText(
        "{}：{}", name, isWhole ? fmt::format("{:.0f}", value) : fmt::format("{:.7g}", value));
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

// Spreads the parts of the page over the whole height of tall screens.
void CharacterPanelUI::SpreadOut() {
  const float additional =
      std::max(0.0f, MyUiManger::LayerObject(Layer::Page).Size().y - Screen::leastHeight);
  // The four rows of equipment move apart. The attributes below them get the rest of the height.
  const float perRow = 0.17f * additional, forAllRows = 3 * perRow;
  const auto change = [this](const char* path, const auto& how) {
    Placement place = Object().At(path).GetPlacement();
    how(place);
    Object().At(path).SetPlacement(place);
  };
  const std::pair<const char*, float> movedDown[] = {{"equipBtnList/ringEquip", perRow},
                                                     {"equipBtnList/clothEquip", perRow},
                                                     {"equipBtnList/braceletEquip", 2 * perRow},
                                                     {"equipBtnList/trousersEquip", 2 * perRow},
                                                     {"equipBtnList/necklackEquip", forAllRows},
                                                     {"equipBtnList/shoesEquip", forAllRows},
                                                     {"fabaoList", forAllRows},
                                                     {"PowerBg", forAllRows}};
  for (const auto& [path, distance] : movedDown)
    change(path, [distance = distance](Placement& place) { place.position.y -= distance; });
  change("charPhoto", [=](Placement& place) { place.size.y += forAllRows; });
  // The portrait grows by the same height, and keeps its proportions.
  change("charPhoto/photo",
         [=](Placement& place) { place.size = place.size * (1 + forAllRows / place.size.y); });
  change("proBg", [=](Placement& place) {
    place.size.y -= forAllRows;
    place.position.y -= forAllRows / 2;
  });
  PlaceStats();
}

// Spreads the four rows of attributes, each with three, over the height of their background.
void CharacterPanelUI::PlaceStats() {
  constexpr int attributes = 12, perRow = 3;
  constexpr float firstRow = 0.81f, nextRow = 0.207f;  // as shares of the height, from below
  for (int number = 1; number <= attributes; ++number) {
    const int row = (number - 1) / perRow;
    Placement place = proTextList[number].Object().GetPlacement();
    place.anchorMin.y = place.anchorMax.y = firstRow - nextRow * static_cast<float>(row);
    place.pivot.y = 0.5f;
    place.position.y = 0;
    proTextList[number].Object().SetPlacement(place);
  }
}

std::string CharacterPanelUI::WhyNoBody() {
  return Player().jingjieLevel <= lastMortalRealm ? "道友，渡劫以上方可凝聚法身" : "";
}

std::string CharacterPanelUI::WhyNoAncient() {
  const GameParam* isOpen = Tables().gameparam.Find(21);
  if (!isOpen || std::atoi(isOpen->param1.c_str()) == 0) return "古宝系统暂未开放！";
  return Player().jingjieLevel < firstGoldenCore ? "道友，金丹以上方开启古宝系统" : "";
}
