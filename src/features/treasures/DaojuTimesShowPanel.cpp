#include "features/treasures/DaojuTimesShowPanel.h"

#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/treasures/treasures.h"
#include "player/gameparam.h"
#include "protocol/welfare.h"
#include "rules/parameters.h"
#include "ui/screen.h"

using namespace GameServerMessage;

void DaojuTimesItemUI::SetInfo(const ItemInfo& won) {
  const Inventory& item = Tables().inventory[won.id];
  icon.Show(item);
  infoText.SetText(
      TextManager::SetQualityColor(fmt::format("{}x{}", item.name, won.count), item.quality));
}

// Shows the prizes of ten draws, and a button for ten more (`again`). `ticket` is the id of the
// item with which the player pays for them.
void DaojuTimesShowPanel::Show(const std::vector<ItemInfo>& rewards, int ticket, int ticketsPerDraw,
                               Callback<> again) {
  DaojuTimesShowPanel& page = Instance();
  // If the player has asked for more draws in this panel, the new rewards replace the old ones.
  // Otherwise an open panel doesn't change, and the new rewards appear as toasts.
  const bool wasAskedHere = std::exchange(page.isAsked, false);
  if (page.IsShown() && !wasAskedHere) return MessageManger::ShowInventory(rewards);
  page.again = std::move(again);
  page.list.Fill(rewards, &DaojuTimesItemUI::SetInfo);
  constexpr int draws = 10;
  page.ticket = ticket;
  page.ticketsNeeded = ticketsPerDraw * draws;
  page.Show();
  page.tapLock = Pause(/*seconds=*/0.5f, &page);  // so that nobody pays twice by mistake
}

void DaojuTimesShowPanel::OnCreate() {
  UpdateOn({PlayerChange::Bag});
}

// Writes how many tickets ten more draws need, and how many the player has. He can buy more while
// he sees this.
void DaojuTimesShowPanel::UpdateShow() {
  const Inventory* item = Tables().inventory.Find(ticket);
  if (!item) return;  // nothing was drawn yet
  infoText.SetText("所需{}：{}/{}", item->name, ticketsNeeded,
                   Player().ComputeInventoryNum(ticket));
}

std::string TooManyDraws(int count) {
  return TooManyToday("算卦", Parameter::DrawsADay, Player().todaySuanGuaTimes, count);
}

void AskForDraws(int row, int count, int kind) {
  if (const std::string refusal = TooManyDraws(count); !refusal.empty())
    return MessageManger::Show(refusal);
  if (!Model().Awaits<TosSuanGua>()) Model().CTosSuanGua(row, count, kind).ShowMask();
}
