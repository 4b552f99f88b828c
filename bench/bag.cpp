/*
 * Measures how long it takes to show the inventory and draw its first frame. Each iteration
 * destroys the panel with the clock stopped, so that the timed part has to build it again.
 */
#include <benchmark/benchmark.h>

#include "config/csvmanager.h"
#include "config/item.h"
#include "engine/Stage.h"
#include "features/items/items.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "theme/Theme.h"
#include "ui/MyLauncher.h"

namespace {

// A bag as large as it can get, full of gear: the panel is made, sorted, filled and drawn.
void FullBagOpened(benchmark::State& state) {
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  PlayerInfoForSocket player;
  player.inventoryNumMax = 120;
  for (const auto [id, row] : tables.inventory) {
    if (row->InventoryType != InventoryType::Equip) continue;
    // Ends at 120 pieces. If the tables have fewer rows of gear, the bag just stays smaller.
    if (std::ssize(player.inventoryItemlist) == player.inventoryNumMax) break;
    auto piece = std::make_shared<InventoryItem>();
    piece->index = id;
    piece->invetory = row;
    player.inventoryItemlist[id] = piece;
  }

  Stage stage(Screen::Kind::Hidden, 640, 1136);
  stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  RegisterItems();
  const auto open = [&stage] {
    MyLauncher::Show("InventoryUI");
    stage.Frame(0.016f);
  };
  // The loop begins by destroying a panel, so one must exist. This also keeps the very first
  // opening out of the result.
  open();
  for (auto _ : state) {
    state.PauseTiming();
    MyUiManger::GetUI("InventoryUI")->Object().DestroyNow();
    stage.Frame(0.016f);
    state.ResumeTiming();
    open();
  }
}
BENCHMARK(FullBagOpened)->Unit(benchmark::kMillisecond);

}  // namespace
