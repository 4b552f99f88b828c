/*
 * Shows a tower's counts and keeps the tower, because the button callbacks act on it later.
 */
#include "features/dungeons/TowerKeys.h"

#include "core/MessageManger.h"

void TowerKeys::Show(const FloorChallenge& shown) {
  tower = shown;
  timesText.SetText("剩余重置次数：{}", tower.State().leftChongzhiTimes);
  numText.SetText("可购买：{}", tower.PurchasesLeft());
  paihangBtn.SetActive(tower.HasRanking());
}

void TowerKeys::OnPaihangClick() {
  constexpr float seconds = 2;
  if (tower.IsOfImmortals()) {
    if (rest.IsWaiting()) return MessageManger::Show("操作频繁");
    // The callback is empty because only IsWaiting uses this delay.
    rest = After(seconds, {this, [] {}});
  }
  tower.AskRanking();
}
