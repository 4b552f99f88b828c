// The page that lists the dungeons, with those of the current weekday at the top.

#include "core/Main.h"
#include "features/dungeons/FubenBtn.h"
#include "features/dungeons/dungeons.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "rules/dungeons.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

class FubenPanel final : public SinglePanel<FubenPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Fuben}); }

  Rows<FubenBtn> cards{this, "list"};
};

// Lists the dungeons that are open to the player, with today's special ones first.
void FubenPanel::UpdateShow() {
  // Higher ids belong to harder versions of the dungeons, which share a card with the easiest one.
  constexpr int lastEasy = 1999;
  std::vector<Shared<FubenListData>> dungeons;
  const int today = Main::_instance ? Main::_instance->GetGameServerWeekDay() : 0;
  for (const int kind : {DungeonKindOn(today), int{FubenData::Ordinary}})
    for (const auto [id, row] : Tables().fubendata) {
      if (row->type != kind || id > lastEasy) continue;
      if (const auto state = Find(Player().fubenListData, id)) dungeons.push_back(state);
    }
  cards.Fill(dungeons,
             [](FubenBtn& card, const Shared<FubenListData>& state) { card.SetFubenBtn(*state); });
}

// Registers what happens when the player confirms one of these dialogs. His money and his limits
// are checked again, because both may have changed while the dialog was open.
void AddQuestions() {
  SureDialoguePanel::AddAction("HuodongFubenSaodang", [](const Question& about) {
    if (Player().diamond < dungeonSweepPrice) return Refuse("灵石不足，无法扫荡！");
    about.action();
    return true;
  });
  SureDialoguePanel::AddAction("buyFubenTimes", [](const Question& about) {
    if (Player().fubenBuyTimes >= Player().fubenTimesLimit)
      return Refuse("可购买次数不足，无法继续购买！");
    about.action();
    return true;
  });
}

}  // namespace

void RegisterFubens() {
  MyLauncher::Add<FubenPanel>("FubenPanel", "副本");
  AddQuestions();
}
