#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/benches/Bench.h"
#include "features/benches/benches.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/gems.h"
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
    inventory = Tables().inventory.Find(gemID);
    Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override {
    LinkItems(Object().At("cost/shengjiText"));
    UpdateOn({PlayerChange::Bag, PlayerChange::Title});
  }
  std::string WhyNot() const;
  void Merge(bool isOnce);

  ItemIcon icon{this, "slot/icon"};
  Label inventoryName{this, "slot/name"};
  Label proText{this, "slot/fact"};
  Label shengjiText{this, "cost/shengjiText"};
  Button shengjiBtn{this, "keys/shengjiBtn", [this] { Merge(true); }, "合成一次",
                    &BaoShiUpGrade::WhyNot};
  Button timesShengjiBtn{this, "keys/timesShengjiBtn", [this] { Merge(false); }, "一键合成",
                         &BaoShiUpGrade::WhyNot};

  const Inventory* inventory = nullptr;
};

void BaoShiUpGrade::UpdateShow() {
  if (!inventory) return Hide();
  const Inventory* next =
      inventory->lv < topLevel ? Tables().inventory.Find(inventory->id + 1) : nullptr;
  const Inventory& shown = next ? *next : *inventory;
  icon.Show(shown);
  inventoryName.SetText((next ? "合成" : "") +
                        TextManager::SetQualityColor(shown.name, shown.quality));
  if (!shown.proTypes.empty() && !shown.proNums.empty())
    proText.SetText("{}+{}", ToolManager::BattleProToString(shown.proTypes[0]), shown.proNums[0]);
  if (!next)
    return shengjiText.SetText("合成消耗：\n" +
                               TextManager::SetRedColor("已经达到最大宝石等级，无法再合成"));
  shengjiText.SetText("合成消耗：\n金钱x{}（当前拥有：{}）\n{}", Gems::MergePrice(inventory->lv),
                      ToolManager::NumShow(Player().coin), Priced(inventory->id, perMerge));
}

std::string BaoShiUpGrade::WhyNot() const {
  if (!inventory) return "";
  if (inventory->lv >= topLevel) return "已达到最大等级，无法合成";
  if (Player().coin < Gems::MergePrice(inventory->lv)) return "金钱不足，无法合成";
  return CountOf(inventory->id) < perMerge ? "材料不足，无法合成" : "";
}

void BaoShiUpGrade::Merge(bool isOnce) {
  if (!inventory || Model().Awaits<GameServerMessage::TosBaoShiUpgrade>()) return;
  const int64_t most =
      Cost().Coin(Gems::MergePrice(inventory->lv)).Item(inventory->id, perMerge).Times();
  Model().CTosBaoShiUpgrade(inventory->id, isOnce ? 1 : static_cast<int>(most));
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
