#include <fmt/format.h>

#include "config/character.h"
#include "config/columns.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/partners/partners.h"
#include "player/CharacterData.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partnergrowth.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

int CountProps(int id) {
  return Player().ComputeInventoryNum(id, &Player().daojuItemList);
}

// The picture of a partner, with the price of his next level or evolution.
class PartnerCard final : public Component {
 public:
  void Show(const CharacterData& partner, const std::string& now, const std::string& cost) {
    photoIcon.SetPicture(fmt::format("head {} {}", partner.config->quality, partner.config->name));
    nameText.SetText(TextManager::SetQualityColor(partner.name, partner.config->quality));
    basedText.SetText(now);
    costText.SetText(cost);
  }

 private:
  Image photoIcon{this, "photo"};
  Label nameText{this, "nameText"};
  Label basedText{this, "basedText"};
  Label costText{this, "costText"};
};

// --- Levels ---

std::string LevelText(const CharacterData& partner) {
  return fmt::format("伙伴等级：{}/{}", partner.lv, partner.lvMax);
}

// Returns a line with the level limit after the next evolution, or "" if that doesn't raise it.
std::string HigherLimit(const CharacterData& partner) {
  const int next = LevelLimit(partner.jinhuaLv + 1);
  return next > partner.lvMax ? fmt::format("进化后等级上限：{}→{}", partner.lvMax, next) : "";
}

std::string LevelPrice(const CharacterData& partner, const std::string& owned) {
  if (partner.lv >= partner.lvMax) return HigherLimit(partner);
  return fmt::format("需要金钱：{}（当前拥有：{}）", LevelCost(partner.lv, partner.zhuanshengLv),
                     owned);
}

// Returns why the partner can't rise by a level, or an empty text.
std::string WhyNoLevel(const Shared<CharacterData>& partner) {
  if (!partner) return "请先选择伙伴";
  if (partner->lv >= partner->lvMax)
    return HigherLimit(*partner).empty() ? "已经达到等级上限，无法再提升"
                                         : "已经达到等级上限，无法再提升\n进化可提升等级上限";
  if (partner->lv >= Player().character01->lv) return "道侣等级不可超过玩家等级";
  return Player().coin < LevelCost(partner->lv, partner->zhuanshengLv) ? "资源不足，无法升级" : "";
}

// --- Evolution ---

using Goods::evolutionPill;

// Returns the item that his evolutions cost.
int SoulOf(const CharacterData& partner) {
  return partner.config->inventoryIDs.at(0);
}

// Returns why the partner can't evolve, or an empty text.
std::string WhyNoEvolution(const Shared<CharacterData>& partner) {
  if (!partner) return "请先选择伙伴";
  if (partner->jinhuaLv >= EvolutionLimit(partner->zhuanshengLv)) return "已经达到上限，无法再提升";
  const auto [pills, souls] = EvolutionCostOf(partner->jinhuaLv, partner->zhuanshengLv);
  if (CountProps(evolutionPill) < pills) return "进化丹不足，无法进化";
  if (CountProps(SoulOf(*partner)) >= souls) return "";
  const Inventory& soul = Tables().inventory[SoulOf(*partner)];
  // In the table, des02 lists the places where the player can find this soul.
  return fmt::format("材料不足，无法进化\n{}见于{}", soul.name,
                     fmt::join(config::Split(soul.des02, '|'), "、"));
}

// --- The page for levels and evolution ---

void RaiseTo(int level, const CharacterData& partner) {
  Model().CTosDaoLvShengJi(partner.index, level).ShowMask();
}

// Asks whether to raise a partner by all levels that the player can pay for, which is at least one.
void RaiseAtOnce(Component* panel, const Shared<CharacterData>& partner) {
  const int highest = std::min(partner->lvMax, Player().character01->lv);
  int target = std::max(partner->lv, 0);
  int64_t price = 0;
  while (target < highest) {
    const int64_t priceOfNext = LevelCost(target, partner->zhuanshengLv);
    if (Player().coin < price + priceOfNext) break;
    price += priceOfNext;
    ++target;
  }
  Cost().Coin(price).Ask("一键升级", fmt::format("将{}升至{}级", partner->name, target),
                         {panel, [partner, target] { RaiseTo(target, *partner); }});
}

// The page where the player levels a partner up or lets him evolve.
class ChongwuJinhuaPanel final : public SinglePanel<ChongwuJinhuaPanel> {
 public:
  using SinglePanel::Show;
  void Show(const Shared<CharacterData>& partner, GrowthTab tab) {
    character = partner;
    menu.Choose(int(tab));
    SinglePanel::Show();
  }
  // Shows what the partner's next level costs, or his next evolution, depending on the tab.
  void UpdateShow() override {
    const bool isForLevels = menu.Chosen() == int(GrowthTab::Levels);
    panel01.SetActive(isForLevels);
    panel02.SetActive(!isForLevels);
    if (!character) return;
    if (isForLevels)
      card->Show(*character, LevelText(*character),
                 LevelPrice(*character, ToolManager::NumShow(Player().coin)));
    else
      ShowEvolution();
  }

 private:
  void OnCreate() override {
    UpdateOn(
        {PlayerChange::Characters, PlayerChange::Level, PlayerChange::Bag, PlayerChange::Title});
    LinkItems(Object().At("card/costText"));
  }
  void ShowEvolution();

  Choice menu{this,
              {{"menu/menu01Btn", "升级"}, {"menu/menu02Btn", "进化"}},
              &ChongwuJinhuaPanel::UpdateShow};
  Nested<PartnerCard> card{this, "card"};
  Group panel01{this, "panel01"};
  Button shengjiBtn{this, "panel01/shengjiBtn", [this] { RaiseTo(character->lv + 1, *character); },
                    "升级", [this] { return WhyNoLevel(character); }};
  Button yijianshengjiBtn{this, "panel01/yijianshengjiBtn",
                          [this] { RaiseAtOnce(this, character); }, "一键升级",
                          [this] { return WhyNoLevel(character); }};
  Group panel02{this, "panel02"};
  Button jinhuaBtn{this, "panel02/jinhuaBtn",
                   [this] { Model().CTosDaoLvJinHua(character->index).ShowMask(); }, "进化",
                   [this] { return WhyNoEvolution(character); }};

  Shared<CharacterData> character;
};

// Shows the partner's evolution, and what the next step costs. At his limit, he can't evolve before
// his next rebirth. The page still shows the price then, but promises no higher level limit.
void ChongwuJinhuaPanel::ShowEvolution() {
  const int evolved = character->jinhuaLv;
  const bool isAtLimit = evolved >= EvolutionLimit(character->zhuanshengLv);
  const auto [pills, souls] = EvolutionCostOf(evolved, character->zhuanshengLv);
  const int soul = SoulOf(*character);
  std::string cost = fmt::format(
      "需要：{}（当前拥有：{}）\n需要：{}（当前拥有：{}）",
      ItemLink(evolutionPill, fmt::format("进化丹x{}", pills)), CountProps(evolutionPill),
      ItemLink(soul, ItemName(soul, souls, Ink::Quality)), CountProps(soul));
  if (!isAtLimit) cost += "\n" + HigherLimit(*character);
  card->Show(*character,
             isAtLimit ? fmt::format("进化等级：{}阶（已达上限）", evolved)
                       : fmt::format("进化等级：{}阶→{}阶", evolved, evolved + 1),
             cost);
}

// A page where the player levels a partner up. Nothing opens it yet.
class ChongwuPanel final : public SinglePanel<ChongwuPanel, BaseUI> {
  void OnCreate() override { UpdateOn({PlayerChange::Level, PlayerChange::Title}); }
  void OnShow(Any param1, Any, Args args) override {
    character = Param<Shared<CharacterData>>(param1);
    OnUpdateShow({}, args);
  }
  void OnUpdateShow(Any, Args) override {
    if (character)
      card->Show(*character, LevelText(*character),
                 LevelPrice(*character, std::to_string(Player().coin)));
  }

  Nested<PartnerCard> card{this, "card"};
  Button shengjiBtn{this, "panel01/shengjiBtn", [this] { RaiseTo(character->lv + 1, *character); },
                    "升级", [this] { return WhyNoLevel(character); }};
  Button yijianshengjiBtn{this, "panel01/yijianshengjiBtn",
                          [this] { RaiseAtOnce(this, character); }, "一键升级",
                          [this] { return WhyNoLevel(character); }};

  Shared<CharacterData> character;
};

}  // namespace

std::string NextGrowth(const Shared<CharacterData>& partner) {
  if (WhyNoLevel(partner).empty()) return TextManager::SetColor("可升级", ColorMySelf::Green);
  if (WhyNoEvolution(partner).empty()) return TextManager::SetColor("可进化", ColorMySelf::Green);
  const bool isHeldBack = partner->lv >= partner->lvMax && !HigherLimit(*partner).empty();
  return isHeldBack ? TextManager::SetColor("待进化", ColorMySelf::Orange) : "";
}

void ShowPartnerGrowth(const Shared<CharacterData>& partner, GrowthTab tab) {
  ChongwuJinhuaPanel::Instance().Show(partner, tab);
}

void LogicModel::STocDaoLvShengJi(const GameServerMessage::TocDaoLvShengJi& reply) {
  if (reply.bSuccess) MessageManger::Show("升级成功");
}

void LogicModel::STocDaoLvJinHua(const GameServerMessage::TocDaoLvJinHua& reply) {
  if (reply.bSuccess) MessageManger::Show("进化成功");
}

void RegisterPartnerGrowth() {
  MyLauncher::Add<ChongwuJinhuaPanel>("ChongwuJinhuaBg", "升级");
  MyLauncher::Add<ChongwuPanel>("ChongwuBg", "升级");
}
