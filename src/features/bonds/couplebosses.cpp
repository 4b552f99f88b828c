/*
 * Lists the bosses for couples with their remaining health, and starts a fight against the chosen
 * one. The panel for couples asks the server about these bosses, and the reply goes through
 * SetInfos into `info`, from which UpdateShow draws the rows and the card. The choice and the
 * couple's affinity then decide what the fight button allows.
 */
#include "config/boss.h"
#include "core/TextManager.h"
#include "features/bonds/bonds.h"
#include "features/bosses/bossrow.h"
#include "features/combat/Fights.h"
#include "player/OfRole.h"
#include "protocol/marriage.h"
#include "ui/BossCard.h"
#include "ui/CatchesUp.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel with the bosses that only couples can fight.
class FuQiBossPanel final : public SinglePanel<FuQiBossPanel>, public CatchesUp {
 public:
  void UpdateShow() override;
  void SetInfos(std::vector<TongXinSuoBossInfo> infos) {
    // The reply can arrive while the panel is closed. It is then only stored, not drawn.
    info = std::move(infos);
    if (IsShown()) UpdateShow();
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Couple}); }
  // Updates the bosses after a reconnect, because defeated ones may have come back.
  void CatchUp() override {
    // Asks again about the bosses of the last reply, so without an earlier reply the request holds
    // no ids.
    std::vector<int32_t> ids;
    for (const TongXinSuoBossInfo& each : info) ids.push_back(each.bossConfigID);
    Model().CTosUpdateTongXinSuoBossInfo(ids);
  }
  void OnBossTap(int id) {
    chosen = id;
    UpdateShow();
  }
  void OnAtkBtnClick();
  void ShowBoss(const TongXinSuoBossInfo& info);
  // The result points into `info`, so it is invalid once SetInfos has replaced the list.
  const TongXinSuoBossInfo* InfoOf(int id) const {
    const auto boss = std::ranges::find(info, id, &TongXinSuoBossInfo::bossConfigID);
    return boss == info.end() ? nullptr : &*boss;
  }
  std::string WhyNoFight() const;
  // Without a bond the affinity counts as 0.
  static int Affinity() { return Player().loverData ? Player().loverData->qingyuanValue : 0; }

  Nested<BossCard> card{this, "BossHp"};
  ItemRows<SelfFuQiBossMenuToggleItemUI, int> list{this, "list", &FuQiBossPanel::OnBossTap, 2};
  Label tiaozhanTips{this, "tiaozhanTips"};
  Button atkBtn{this, "atkBtn", &FuQiBossPanel::OnAtkBtnClick, "挑战", &FuQiBossPanel::WhyNoFight};

  std::vector<TongXinSuoBossInfo> info;
  static inline OfRole<int> lastChosen;  // kept while the panel is closed
  // This is a reference, so a new choice is written straight into lastChosen.
  int& chosen = *lastChosen;
};

// Lists the bosses that a couple can fight together, and shows the chosen one.
void FuQiBossPanel::UpdateShow() {
  std::vector<int> ids;
  // Skips bosses that the table doesn't know, because the rows below look up their data without a
  // check.
  for (const TongXinSuoBossInfo& each : info)
    if (Tables().bossData.Find(each.bossConfigID)) ids.push_back(each.bossConfigID);
  // The choice must be settled before the list is filled, because each row compares its id with
  // it.
  chosen = ChosenOf(ids, chosen);
  list.Fill(ids, [this](SelfFuQiBossMenuToggleItemUI& row, int id) {
    // InfoOf can't return nullptr here, since the ids were taken from `info`.
    const BossData& boss = Tables().bossData[id];
    row.SetInfo(boss, *InfoOf(id), id == chosen, /*isInReach=*/Affinity() >= boss.qingyuanValue);
  });
  const TongXinSuoBossInfo* boss = InfoOf(chosen);
  atkBtn.SetActive(boss);
  tiaozhanTips.SetActive(boss);
  if (boss)
    ShowBoss(*boss);
  else
    card->Clear("首领尚未现身", "夫妻首领");
}

// Shows the boss, and whether the couple's affinity (情缘) is high enough to fight it.
void FuQiBossPanel::ShowBoss(const TongXinSuoBossInfo& info) {
  const BossData& boss = Tables().bossData[info.bossConfigID];
  // Reaching the limit is enough: if a boss needs 500, a couple with 500 can fight it, while one
  // with 499 reads the red text.
  const bool isCloseEnough = Affinity() >= boss.qingyuanValue;
  card->Show(boss, {.hp = info.bossLeftHp,
                    .name = fmt::format("{}级 {}", boss.lv, boss.name),
                    .hpText = fmt::format("剩余气血值：{}", info.bossLeftHp),
                    .isInReach = isCloseEnough});
  tiaozhanTips.SetText(isCloseEnough
                           ? TextManager::SetColor("当前情缘值状态下可挑战", ColorMySelf::Green)
                           : TextManager::SetRedColor(
                                 fmt::format("{}情缘可以挑战，当前情缘过低", boss.qingyuanValue)));
}

std::string FuQiBossPanel::WhyNoFight() const {
  const TongXinSuoBossInfo* entry = InfoOf(chosen);
  // This comes first because the next check reads the entry. An empty text at the end means that
  // the fight is allowed.
  if (!entry) return "首领尚未现身";
  if (entry->bossLeftHp < 1) return "首领已经死亡";
  return Affinity() < Tables().bossData[chosen].qingyuanValue ? "情缘值太低，无法挑战首领" : "";
}

void FuQiBossPanel::OnAtkBtnClick() {
  const auto fight = Fights::OnSelfFuqiBossBtnClick(chosen);
  // If no fight came about, the panels stay open.
  if (!fight) return;
  Hide();
  if (Panel* hub = MyUiManger::GetUI("FuQiPanel")) hub->Hide();
  fight.Watch();
}

}  // namespace

void LogicModel::STocUpdateTongXinSuoBossInfo(const TocUpdateTongXinSuoBossInfo& reply) {
  // The reply replaces the whole list, so a boss that it leaves out disappears from the panel.
  FuQiBossPanel::Instance().SetInfos(reply.infos);
}

void RegisterCoupleBosses() {
  MyLauncher::Add<FuQiBossPanel>("FuqiBossPanel", "夫妻首领");
}
