// The forge of the sect, where members make treasures and other items.

#include "rules/sectforge.h"

#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "features/sect/sect.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/stones.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string NameOf(int id) {
  if (const MagicWeapon* treasure = Tables().magicWeapon.Find(id)) return treasure->name;
  const Inventory* item = Tables().inventory.Find(id);
  return item ? item->name : "";
}

int QualityOf(int id) {
  if (const MagicWeapon* treasure = Tables().magicWeapon.Find(id)) return treasure->quality;
  const Inventory* item = Tables().inventory.Find(id);
  return item ? item->quality : 0;
}

// Returns that the player lacks a treasure of this level, or an empty text if he has one.
std::string MissingTreasure(int id, int level) {
  for (const auto& [index, it] : Player().magicWeaponItemList)
    if (it->invetory->id == id && it->magicWeaponItem && it->magicWeaponItem->lv >= level &&
        !it->isSuoding)
      return "";
  return fmt::format("缺少{}级{}法宝", level, NameOf(id));
}

// Some recipes need a piece of equipment as a material. Returns why the player has no suitable
// piece, for example because his only one is locked. Returns an empty text if he has one.
std::string MissingPiece(int id, int level) {
  const std::string name = NameOf(id);
  std::string why = fmt::format("缺少+{}{}", level, name);
  for (const auto& [index, it] : Player().inventoryItemlist) {
    if (it->invetory->id != id || it->strengthLevel < level) continue;
    if (it->isSuoding)
      why = name + "已锁定，需解锁";
    else if (it->specialSkillLv >= 1)
      why = name + "有签名，需传承走";
    else if (IsAnySet(it->holeIDs))
      why = name + "有宝石，需卸下";
    else if (IsAnySet(it->xueJiArr))
      why = name + "有灵魄，需卸下";
    else
      return "";
  }
  return why;
}

// Returns a message about the first item that the player lacks for this recipe, or an empty text.
std::string MissingItem(const SectRecipe& recipe) {
  for (const auto& [id, count] : recipe.items) {
    if (Player().ComputeInventoryNum(id) >= count) continue;
    // Recipes that use up treasures call this stone by another name.
    const bool isForTreasure = recipe.treasures[0] != 0;
    const std::string name = isForTreasure && id == Goods::lowStone ? "淬炼宝石" : NameOf(id);
    // Both texts mean the same. Recipes with a piece of equipment have their own wording.
    return name + (recipe.piece ? "不足，无法打造！" : "不够，无法打造！");
  }
  return "";
}

// Returns the first thing that the player lacks for this recipe, or an empty text.
std::string WhatIsMissing(const SectRecipe& recipe) {
  const int level = Player().character01 ? Player().character01->lv : 0;
  if (recipe.piece && level < levelToForgePieces)
    return fmt::format("等级未满{}，无法打造！", levelToForgePieces);
  for (const int treasure : recipe.treasures)
    if (treasure != 0)
      if (const std::string why = MissingTreasure(treasure, recipe.treasureLevel); !why.empty())
        return why;
  if (recipe.piece)
    if (const std::string why = MissingPiece(recipe.piece, recipe.pieceLevel); !why.empty())
      return why;
  if (const std::string why = MissingItem(recipe); !why.empty()) return why;
  if (Player().coin < recipe.coin) return "金钱不够，无法打造！";
  return Player().menpaiGongxian < recipe.merit ? "门派贡献不足，无法打造！" : "";
}

// Says what a recipe makes, and from what: from a piece of equipment, for coins, or from treasures.
std::string Described(const SectRecipe& recipe) {
  const std::string product = NameOf(recipe.product);
  const auto& [material, count] = recipe.items.front();
  if (recipe.piece)
    return fmt::format("{}，{}级可打造，需消耗+{}{}x1，{}x{}，门派贡献{}点可打造。", product,
                       levelToForgePieces, recipe.pieceLevel, NameOf(recipe.piece),
                       NameOf(material), count, recipe.merit);
  if (recipe.coin)
    return fmt::format("{}，{}个{}，{}万金钱可打造。", product, count, NameOf(material),
                       recipe.coin / 10'000);
  // All other recipes need two treasures, and treasure souls as a second item.
  const auto& [soul, souls] = recipe.items.back();
  const auto treasure = [&](int id) {
    return fmt::format("{}{}级1个", NameOf(id), recipe.treasureLevel);
  };
  return fmt::format("{}，{}，{}，{}个{}，{}{}个可打造。", product, treasure(recipe.treasures[0]),
                     treasure(recipe.treasures[1]), count, NameOf(material), NameOf(soul), souls);
}

// A button that forges an item. Some items can be forged only once. For these, countMade returns 1
// if the player has already forged the item. For all others, it is nullptr.
struct RecipeButton {
  int number;
  CmdMenPaiLianQiType type;
  int param = 0;
  int (*countMade)() = nullptr;

  const SectRecipe& Recipe() const { return *SectRecipeFor(type, param); }  // each button has one
  // Returns why the player can't forge the item now, or an empty text.
  std::string WhyNotMade() const {
    const bool isAlreadyMade = countMade && countMade() >= 1;
    return isAlreadyMade ? "您已经打造过了，无法再重新打造" : WhatIsMissing(Recipe());
  }
};
constexpr RecipeButton recipeButtons[] = {
    {1, VQMenPaiLianQiType_BTN01},
    {2, VQMenPaiLianQiType_BTN02},
    {3, VQMenPaiLianQiType_BTN03, 0, [] { return Player().dazaoqiankunshan; }},
    {4, VQMenPaiLianQiType_BTN04, 0, [] { return Player().dazaozhenshouzhuo; }},
    {5, VQMenPaiLianQiType_BTN05, 0, [] { return Player().dazaozhenjiezhi; }},
    {6, VQMenPaiLianQiType_BTN06, 0, [] { return Player().dazaozhenwuqi; }},
    {8, VQMenPaiLianQiType_BTN03, 1, [] { return Player().dazaoleihen; }},
    {9, VQMenPaiLianQiType_BTN03, 2, [] { return Player().dazaoTianMoPan; }},
    {11, VQMenPaiLianQiType_BTN03, 3, [] { return Player().dazaoZhanxianFeiDao; }}};

// The panel of the sect's forge, with a button for each recipe.
class MenpaiLianqiGepanel final : public SinglePanel<MenpaiLianqiGepanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  static void Make(const SectRecipe& recipe) {
    Model().CTosMenPaiLianQi(recipe.type, recipe.param).ShowMask();
  }
  static void Ask(const SectRecipe& recipe);

  std::vector<Button> buttons;
  std::vector<Label> texts;
  Button btn07{this, "list/btn07/btn",
               [this] {
                 MyLauncher::BaseCreatorShow("FeiShengPanel");
                 Hide();
               },
               "法宝飞升"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

// Creates a text and a button for each recipe.
void MenpaiLianqiGepanel::OnCreate() {
  for (const RecipeButton& button : recipeButtons) {
    const std::string row = fmt::format("list/btn{:02}", button.number);
    const int product = button.Recipe().product;
    Image(this, row + "/icon").SetItem(NameOf(product), QualityOf(product));
    texts.emplace_back(this, row + "/text");
    buttons.emplace_back(
        this, row + "/btn", [&button] { Ask(button.Recipe()); }, "打造",
        [&button] { return button.WhyNotMade(); });
  }
  UpdateOn({PlayerChange::Bag, VQPROPTYPE_DAZAOQIANKUNSHAN, VQPROPTYPE_DAZAOZHENSHOUZHUO,
            VQPROPTYPE_DAZAOZHENJIEZHI, VQPROPTYPE_DAZAOZHENWUQI, PropCouple::dazaoleihen,
            PropCouple::dazaoTianMoPan, PropCouple::dazaoZhanxianFeiDao});
}

// Describes the recipes. Some can be used only once.
void MenpaiLianqiGepanel::UpdateShow() {
  for (size_t i = 0; i < texts.size(); ++i) {
    const RecipeButton& button = recipeButtons[i];
    std::string text = Described(button.Recipe());
    const bool isOnceOnly = button.countMade != nullptr;
    if (isOnceOnly) text += fmt::format("\n（打造限制：{}/1）", button.countMade() < 1 ? 0 : 1);
    texts[i].SetText(text);
  }
}

// Uses a recipe, which stays in memory until the program ends. If it costs coins, the player must
// confirm first. Such a recipe needs only one type of item.
void MenpaiLianqiGepanel::Ask(const SectRecipe& recipe) {
  if (!recipe.coin) return Make(recipe);
  SureDialoguePanel::Show(
      "炼器阁",
      fmt::format("确定消耗{}个{}，金钱{}万打造1个{}吗？", recipe.items[0].count,
                  NameOf(recipe.items[0].id), recipe.coin / 10'000, NameOf(recipe.product)),
      {&Model(), [&recipe] { Make(recipe); }});
}

}  // namespace

void LogicModel::STocMenPaiLianQi(const TocMenPaiLianQi& reply) {
  if (!reply.bSuccess) return;
  if (reply.type <= VQMenPaiLianQiType_BTN03) MessageManger::Show("打造成功");
  if (const SectRecipe* recipe = SectRecipeFor(reply.type, reply.param))
    MessageManger::Show((recipe->coin ? "获得 " : "获得法宝 ") + NameOf(recipe->product) + "x1");
}

void RegisterSectForge() {
  MyLauncher::Add<MenpaiLianqiGepanel>("NewMenpaiLianbaogePanel", "炼器阁")
      .Alias("MenpaiLianbaogePanel");
}
