/*
 * Fills the page's list with rows that show either a place's details or the label `kongxian`,
 * moves the rod and opens the help text.
 */
#include "spare/DiaoYuTaiPanel.h"

#include <ranges>

#include "config/guide.h"
#include "engine/Tween.h"
#include "ui/HelpPanel.h"

void DiaoYuPlayerInfoItemUI::SetInfo() {
  Go.SetActive(true);
  kongxian.SetActive(false);
  icon.Clear();
  for (const Label* text : {&name, &count, &yuer}) text->SetText("");
}

void DiaoYuPlayerInfoItemUI::Hide() {
  // `kongxian` lies beside `Go`, not inside it, so it stays visible when `Go` is hidden.
  Go.SetActive(false);
  kongxian.SetActive(true);
}

void DiaoYuTaiPanel::OnUpdateShow(Any, Args) {
  // With 4 rows and 2 places, rows 0 and 1 get SetInfo, and rows 2 and 3 get Hide.
  listItem.Fill(std::views::iota(0, rows), [](DiaoYuPlayerInfoItemUI& row, int place) {
    place < places ? row.SetInfo() : row.Hide();
  });
}

// Lets the fishing rod shrink and grow again and again, because a fish has bitten.
void DiaoYuTaiPanel::SetShouGanAnimation() {
  SceneObject& rod = ganBtn.Object();
  // One round takes 2 seconds: 0.5 to shrink to 80%, 1 of rest, and 0.5 to grow back.
  Sequence(this)
      .Append(ScaleTo(rod, 0.8f, 0.5f))
      .Wait(1)
      .Append(ScaleTo(rod, 1, 0.5f))
      .SetLoops(Tween::forever);
}

void DiaoYuTaiPanel::OnEventBtnClick() {
  HelpPanel::Instance().Show(HelpData{._type = HelpTextLoadType::HelpTextPath,
                                      ._name = "帮助",
                                      ._subhead = "钓鱼台",
                                      ._desc = "备好鱼饵，约上好友，静候鱼汛。"});
}
