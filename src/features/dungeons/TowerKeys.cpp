#include "features/dungeons/TowerKeys.h"

void TowerKeys::Show(const FloorChallenge& shown) {
  tower = shown;
  timesText.SetText("剩余重置次数：{}", tower.State().leftChongzhiTimes);
  numText.SetText("可购买：{}", tower.PurchasesLeft());
  paihangBtn.SetActive(tower.HasRanking());
}
