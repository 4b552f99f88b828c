/*
 * Lets the player pick one bait and names the fishing place that it helps. Opening the panel
 * clears the last choice; tapping a toggle calls Choose, which stores the bait in index, redraws
 * the toggles and writes the text.
 */
#include "features/bosses/baits.h"

#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "config/worldmap.h"
#include "features/servant/servant.h"
#include "ui/BaseUI.h"
#include "ui/SinglePanel.h"

namespace {

// The panel where the player chooses a bait for fishing. Fishing isn't possible yet.
class YuErPanel final : public SinglePanel<YuErPanel, BaseUI> {
 private:
  void OnShow(Any param1, Any param2, Args args) override {
    index = -1;
    cost.SetText("");
    ShowChoice();
    BaseUI::OnShow(param1, param2, args);
  }
  void Choose(int bait);
  void ShowChoice() const;

  std::vector<Toggle> listTog;
  Label cost{this, "btnLine/#cost"};
  Button sureBtn{this, "#sureBtn", "确定"};
  Button closeBtn{this, "#closeBtn", &YuErPanel::Panel::Hide};

  int index = -1;

 public:
  YuErPanel() {
    // The objects count from 1 with two digits, so bait 0 uses choose/Toggle01.
    for (size_t i = 0; i < baits.size(); ++i)
      listTog.emplace_back(
          this, fmt::format("choose/Toggle{:02}", i + 1), [this, i] { Choose(int(i)); }, baits[i]);
  }
};

void YuErPanel::Choose(int bait) {
  index = bait;
  ShowChoice();
  // Rows count from 1: bait 0 reads row 1. Without a row or castle, the name stays empty.
  const DiaoYuPoolData* pool = Tables().diaoyuPoolData.Find(bait + 1);
  const CastleData* place = pool ? Tables().castleData.Find(pool->castID) : nullptr;
  cost.SetText("小概率提升{}鱼儿上钩几率提高", place ? place->name : "");
}

void YuErPanel::ShowChoice() const {
  for (size_t i = 0; i < listTog.size(); ++i) listTog[i].Set(static_cast<int>(i) == index);
}

}  // namespace

void RegisterBaits() {
  MyLauncher::Add<YuErPanel>("YuErPanel", "鱼饵");
}
