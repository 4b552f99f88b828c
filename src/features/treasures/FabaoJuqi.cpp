/*
 * Shows a treasure's level and growth, and sends the requests that spend dragon blood on it. Draw
 * fills the texts and the bar from the current treasure, while both buttons share one check and
 * one operation code.
 */
#include "config/magicweapon.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "rules/goods.h"
#include "rules/treasures.h"
#include "ui/Cost.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where the player levels up a treasure with dragon blood (juqi).
class FabaoJuqi final : public SinglePanel<FabaoJuqi, TreasureBench> {
 public:
  FabaoJuqi() { title = "聚气"; }

 private:
  void Draw() override;
  std::string WhyNoGathering() const;

  Label descText{this, "texts/descText"};
  Bar growth{this, "bars/growth"};
  Label costText{this, "cost/costText"};
  Button juqiBtn{this, "main/juqiBtn", [this] { Ask(VQMAGICWEAPONOPTYPE_JUQI, {}); }, "聚气",
                 &FabaoJuqi::WhyNoGathering};
  // Differs from the single request only by the argument 1. Because the check is shared, one unit
  // of blood is enough here too.
  Button timesJuqiBtn{this, "main/timesJuqiBtn", [this] { Ask(VQMAGICWEAPONOPTYPE_JUQI, {1}); },
                      "多次聚气", &FabaoJuqi::WhyNoGathering};
};

// On this page, a treasure (法宝) grows by dragon blood. Shows how far it is from the next level.
void FabaoJuqi::Draw() {
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const MagicWeaponUpgradeData* row = Tables().magicWeaponUpgradeData.Find(treasure.lv);
  // A level without a table row passes 0 as its base growth, which avoids dereferencing null.
  const int needed = Treasure::GrowthNeeded(row ? row->upExp : 0, it->specialSkillLv);
  descText.SetText("法宝等级：{}\n法宝成长度：{}/{}", treasure.lv, treasure.exp, needed);
  growth.Set(treasure.exp, needed);
  costText.SetText(ItemLink(
      Goods::dragonBlood,
      fmt::format("需要真龙魔血：1，多次聚气至多{}（当前拥有：{}）", Treasure::mostGatherings,
                  Player().GetIsSatisfyNumber(Goods::dragonBlood))));
}

std::string FabaoJuqi::WhyNoGathering() const {
  // Without a treasure, the lines below would dereference null.
  if (!it) return "";
  // The level limit is tested first, so a treasure at its last level reports that even if blood is
  // lacking too.
  if (it->magicWeaponItem->lv >= Treasure::LastLevel(it->specialSkillLv))
    return "等级上限，无法聚气";
  return Player().GetIsSatisfyNumber(Goods::dragonBlood) < 1 ? "道具不足，无法聚气" : "";
}

}  // namespace

void RegisterTreasureBenches() {
  // The registered name differs from the class name.
  MyLauncher::Add<FabaoJuqi>("FabaoJuqiPanel").LooksLike("TreasureBench");
}
