#include "features/dungeons/TowerButtons.h"

#include "core/MessageManger.h"
#include "ui/screen.h"

// Several towers share the daily limit for bought resets, so a purchase changes all their buttons.
void TowerButtons::OnCreate() {
  for (const EventCode& bought : {EventCode(GameServerMessage::VQPROPTYPE_TIAOZHANBUYTIMES),
                                  EventCode(PropCouple::xiantiaozhanBuy)})
    Notifier::Reg(bought, {this, [this] { Show(tower); }});
}

void TowerButtons::Show(const FloorChallenge& shown) {
  tower = shown;
  if (!tower.Exists()) return;
  timesText.SetText("剩余重置次数：{}", tower.State().leftChongzhiTimes);
  numText.SetText("可购买：{}", tower.PurchasesLeft());
  paihangBtn.SetActive(tower.HasRanking());
}

// Requests this tower's ranking. For the tower of immortals, this works only once in two seconds.
void TowerButtons::OnPaihangClick() {
  if (tower.IsOfImmortals()) {
    if (pause.IsWaiting()) return MessageManger::Show("操作频繁");
    pause = Pause(/*seconds=*/2, this);
  }
  tower.AskRanking();
}
