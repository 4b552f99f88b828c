#include "config/magicweapon.h"
#include "features/treasures/TreasureBench.h"
#include "features/treasures/treasures.h"
#include "ui/Cost.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int dragonBlood = 111;

// Gathers energy into a treasure, which raises its level.
class FabaoJuqi final : public OlderPanel<FabaoJuqi, TreasureBench> {
 public:
  FabaoJuqi() { title = "聚气"; }

 private:
  void Draw() override;
  std::string WhyNot() const;

  Label descText{this, "texts/descText"};
  Bar growth{this, "bars/growth"};
  Label costText{this, "cost/costText"};
  Button juqiBtn{this, "main/juqiBtn", [this] { Ask(VQMAGICWEAPONOPTYPE_JUQI, {}); }, "聚气",
                 &FabaoJuqi::WhyNot};
  Button timesJuqiBtn{this, "main/timesJuqiBtn", [this] { Ask(VQMAGICWEAPONOPTYPE_JUQI, {1}); },
                      "多次聚气", &FabaoJuqi::WhyNot};
};

void FabaoJuqi::Draw() {
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const MagicWeaponUpgradeData* row = Tables().magicWeaponUpgradeData.Find(treasure.lv);
  const double needed = (row ? row->upExp : 0) * (it->specialSkillLv < 1 ? 1 : 1.5);
  descText.SetText("法宝等级：{}\n法宝成长度：{}/{}", treasure.lv, treasure.exp, needed);
  growth.Set(treasure.exp, needed);
  costText.SetText(
      ItemLink(dragonBlood, fmt::format("需要真龙魔血：1，多次聚气至多10（当前拥有：{}）",
                                        Player().GetIsSatisfyNumber(dragonBlood))));
}

std::string FabaoJuqi::WhyNot() const {
  if (!it) return "";
  if (it->magicWeaponItem->lv >= (it->specialSkillLv < 1 ? 40 : 45)) return "等级上限，无法聚气";
  return Player().GetIsSatisfyNumber(dragonBlood) < 1 ? "道具不足，无法聚气" : "";
}

}  // namespace

void RegisterTreasureBenches() {
  MyLauncher::Add<FabaoJuqi>("FabaoJuqiPanel").LooksLike("TreasureBench");
}
