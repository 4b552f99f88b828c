/*
 * Draws the page that merges gems and passes the player's wish to the server. ShowGemMerge opens
 * it for one gem id, and UpdateShow takes the result and the price from the item table. Both
 * buttons have WhyNoMerging as their check and Merge as their action. Merge only sends a request;
 * STocBaoShiUpgrade later reports the outcome in a message.
 */
#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "player/textparts.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/gems.h"
#include "ui/Anvil.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

using Gems::topLevel, Gems::perMerge;

// The panel that merges four gems into one of the next level.
class BaoShiUpGrade final : public SinglePanel<BaoShiUpGrade> {
 public:
  using Panel::Show;
  void Show(int gemID) {
    // An id without a table row leaves nullptr here, and UpdateShow then hides the panel.
    inventory = Tables().inventory.Find(gemID);
    Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override {
    LinkItems(Object().At("cost/shengjiText"));
    UpdateOn({PlayerChange::Bag, PlayerChange::Title});
  }
  const Inventory* BetterGem() const;
  std::string WhyNoMerging() const;
  int64_t PayableMerges() const;
  void Merge(int64_t times);

  ItemIcon icon{this, "slot/icon"};
  Label inventoryName{this, "slot/name"};
  Label proText{this, "slot/fact"};
  Nested<Anvil> anvil{this, "forge"};
  Label shengjiText{this, "cost/shengjiText"};
  Button shengjiBtn{this, "keys/shengjiBtn", [this] { Merge(1); }, "合成一次",
                    &BaoShiUpGrade::WhyNoMerging};
  Button timesShengjiBtn{this, "keys/timesShengjiBtn", [this] { Merge(PayableMerges()); },
                         "一键合成", &BaoShiUpGrade::WhyNoMerging};

  const Inventory* inventory = nullptr;  // the gem that is used up
};

// Returns the gem of the next level, which has the next id, or nullptr if there is none.
const Inventory* BaoShiUpGrade::BetterGem() const {
  // The level is checked first because the id after a top gem may belong to a different item.
  // Callers must rule out a null inventory beforehand.
  return inventory->lv < topLevel ? Tables().inventory.Find(inventory->id + 1) : nullptr;
}

// Shows the gem that the player would get, and its price.
void BaoShiUpGrade::UpdateShow() {
  if (!inventory) return Hide();
  const Inventory* better = BetterGem();
  // Without a better gem the panel shows the gem itself, with a red note in place of the price.
  const Inventory& shown = better ? *better : *inventory;
  const std::string name = TextManager::SetQualityColor(shown.name, shown.quality);
  icon.Show(shown);
  anvil->SetWork("宝石升级");
  anvil->Lay(&shown);
  inventoryName.SetText(better ? "合成" + name : name);
  proText.SetText(itemtext::FirstProperty(shown, "+"));
  if (better)
    shengjiText.SetText("合成消耗：\n金钱x{}（当前拥有：{}）\n{}", Gems::MergePrice(inventory->lv),
                        ToolManager::NumShow(Player().coin), Priced(inventory->id, perMerge));
  else
    shengjiText.SetText("合成消耗：\n" +
                        TextManager::SetRedColor("已经达到最大宝石等级，无法再合成"));
}

// An empty text means that nothing stands in the way. It is also empty without a gem, but Merge
// then does nothing.
std::string BaoShiUpGrade::WhyNoMerging() const {
  if (!inventory) return "";
  if (inventory->lv >= topLevel) return "已达到最大等级，无法合成";
  if (Player().coin < Gems::MergePrice(inventory->lv)) return "金钱不足，无法合成";
  return CountOf(inventory->id) < perMerge ? "材料不足，无法合成" : "";
}

// Coins and gems both limit the count: at four gems per merge, eleven gems pay for two merges at
// most.
int64_t BaoShiUpGrade::PayableMerges() const {
  if (!inventory) return 0;
  return Cost().Coin(Gems::MergePrice(inventory->lv)).Item(inventory->id, perMerge).Times();
}

void BaoShiUpGrade::Merge(int64_t times) {
  // While a request is unanswered, the bag may still show the old counts, so a second tap could
  // ask for gems that are already being used up.
  if (!inventory || Model().Awaits<GameServerMessage::TosBaoShiUpgrade>()) return;
  Model().CTosBaoShiUpgrade(inventory->id, static_cast<int>(times));
}

}  // namespace

void ShowGemMerge(int gemID) {
  BaoShiUpGrade::Instance().Show(gemID);
}
void RegisterGemMerge() {
  MyLauncher::Add<BaoShiUpGrade>("BaoShiUpGrade", "宝石升级");
}

void LogicModel::STocBaoShiUpgrade(const TocBaoShiUpgrade& reply) {
  if (!reply.bSuccess) return MessageManger::Show("操作失败，请重试");
  MessageManger::Show(
      fmt::format("合成成功，获得 {}x{}", ItemName(reply.UpGradeConfigID), reply.times));
}

// Does nothing, because the server has already sent the changed equipment.
void LogicModel::STocBaoShiTiHuan(const TocBaoShiTiHuan&) {}
