/*
 * Measures the drawing of widgets, panels, long lists and full-screen pictures on a hidden stage.
 * Each benchmark makes a `Game` of its own. The first two share the screen made by `FillScreen`
 * and differ only in whether the layout is redone before the frame. The next two use `Shop`, whose
 * rows get their texts from a running number. `FirstSight` looks for the slowest single frame
 * instead of an average.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "engine/Layout.h"
#include "engine/Stage.h"
#include "engine/Text.h"
#include "theme/Theme.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace {

struct Game {
  explicit Game(int width = 640, int height = 1136) : stage(Screen::Kind::Hidden, width, height) {
    stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  }
  Stage stage;
};

// 200 cells of five widgets each, all of them visible.
void FillScreen(Stage& stage) {
  SceneObject& grid = stage.Root().Make("grid");
  grid.SetPlacement({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {}});
  grid.Add<Layout>().Set({Layout::Kind::Grid, 2, {}, 10});
  // Makes a child at a fixed place in the cell, with the position and size given by `where`.
  const auto add = [](SceneObject& cell, const char* name, Rect where) -> SceneObject& {
    SceneObject& part = cell.Make(name);
    part.SetPlacement({{0, 0}, {0, 0}, {0, 0}, where.min, where.size});
    return part;
  };
  for (int i = 0; i < 200; ++i) {
    SceneObject& cell = grid.Make("cell");
    cell.SetSize({0, 54});
    cell.Add<TouchArea>();
    cell.Add<Picture>().SetName("slot");
    add(cell, "seal", {{0, 14}, {40, 40}})
        .Add<Picture>()
        .SetName(fmt::format("item{} 剑", i % 7 + 1));
    add(cell, "dot", {{44, 40}, {12, 12}}).Add<Picture>().SetName("dot");
    add(cell, "name", {{0, 0}, {62, 16}}).Add<Text>().Set("玄铁剑");
    add(cell, "count", {{40, 16}, {22, 18}}).Add<Text>().Set(std::to_string(i));
  }
}

void ThousandWidgetsRedrawn(benchmark::State& state) {
  Game game;
  FillScreen(game.stage);
  game.stage.Frame(0.016f);
  for (auto _ : state) {
    // Without this call, the loop would measure the same as `ThousandWidgetsAtRest`.
    game.stage.Relayout();
    game.stage.Frame(0.016f);
  }
}
BENCHMARK(ThousandWidgetsRedrawn)->Unit(benchmark::kMillisecond);

void ThousandWidgetsAtRest(benchmark::State& state) {
  Game game;
  FillScreen(game.stage);
  game.stage.Frame(0.016f);
  for (auto _ : state) game.stage.Frame(0.016f);
}
BENCHMARK(ThousandWidgetsAtRest)->Unit(benchmark::kMillisecond);

struct Goods final : Component {
  // Everything in the row follows from the number: 8 gives the icon grade 2, the name 玄铁剑8 and the
  // price 56.
  void SetInfo(int number) {
    icon.SetItem("剑", number % 7 + 1);
    nameText.SetText("玄铁剑{}", number);
    priceText.SetText("{}", number * 7);
  }
  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label priceText{this, "priceText"};
  Button getBtn{this, "getBtn", "购买"};
};

struct Shop final : SinglePanel<Shop> {
  // Takes the next 40 numbers: 1 to 40 at first, then 41 to 80 if the same shop is updated again.
  // A newly made shop begins at 1.
  void UpdateShow() override {
    std::vector<int> goods(40);
    for (int& number : goods) number = ++last;
    list.Fill(goods, &Goods::SetInfo);
  }
  // Depends on `last`, so raising that by one changes the text of each row: with 40, the row at
  // index 5 shows 45, and then 46.
  void FillRow(Goods& row, int index) { row.SetInfo(last + index); }

  int last = 0;
  Button closeBtn{this, "closeBtn", &Shop::Hide};
  Rows<Goods> list{this, "list"};
  LongRows<Goods> longList{this, "longList", &Shop::FillRow};
};

// 40 goods of four widgets each: the panel is made, filled and drawn, its shapes already painted.
void PanelOpened(benchmark::State& state) {
  Game game;
  MyLauncher::Add<Shop>("Shop", "商店");
  // Opened once before the loop, which needs a panel to destroy. What only the first opening costs
  // isn't measured.
  MyLauncher::Show("Shop");
  game.stage.Frame(0.016f);
  for (auto _ : state) {
    state.PauseTiming();
    MyUiManger::GetUI("Shop")->Object().DestroyNow();
    game.stage.Frame(0.016f);
    state.ResumeTiming();
    MyLauncher::Show("Shop");
    game.stage.Frame(0.016f);
  }
}
BENCHMARK(PanelOpened)->Unit(benchmark::kMillisecond);

// A list of a thousand rows: each time all of them show something new.
void ThousandRowsRefilled(benchmark::State& state) {
  Game game;
  MyLauncher::Add<Shop>("Shop", "商店");
  MyLauncher::Show("Shop");
  Shop& shop = Shop::Instance();
  for (auto _ : state) {
    // The count stays at 1000, so the new numbers are all that changes between two rounds.
    ++shop.last;
    shop.longList.SetCount(1000);
    game.stage.Frame(0.016f);
  }
}
BENCHMARK(ThousandRowsRefilled)->Unit(benchmark::kMillisecond);

// The CPU time of this thread, in milliseconds: what other programs do meanwhile doesn't count.
double ThreadTime() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

// The longest frame of a page that is seen for the first time, on a small and on a tall screen.
void FirstSight(benchmark::State& state, const char* picture, int width, int height) {
  // Kept across the iterations: the maximum of 3 times 30 frames, in milliseconds.
  double longest = 0;
  for (auto _ : state) {
    state.PauseTiming();
    {
      // A new stage for each iteration, because the picture must not have been seen before. The
      // inner braces end its life while the clock is stopped.
      Game game(width, height);
      game.stage.Frame(0.016f);
      SceneObject& page = game.stage.Root().Make("page");
      page.SetPlacement({{0, 0}, {1, 1}});
      page.Add<Picture>().SetName(picture);
      state.ResumeTiming();
      for (int i = 0; i < 30; ++i) {
        const double begin = ThreadTime();
        game.stage.Frame(0.016f);
        longest = std::max(longest, ThreadTime() - begin);
        // Lies outside of what `longest` measures, but adds about 300 ms to the real time of each
        // iteration. The counter is therefore the result to look at.
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
      }
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
  state.counters["longest"] = longest;
}
// `SIGHTS(lake)` makes the benchmarks `lake` and `lake_tall`, and both show the picture of that
// name.
#define SIGHTS(picture)                                               \
  BENCHMARK_CAPTURE(FirstSight, picture, #picture, 640, 1136)         \
      ->Unit(benchmark::kMillisecond)                                 \
      ->Iterations(3);                                                \
  BENCHMARK_CAPTURE(FirstSight, picture##_tall, #picture, 1080, 2340) \
      ->Unit(benchmark::kMillisecond)                                 \
      ->Iterations(3);
SIGHTS(hills)
SIGHTS(view)
SIGHTS(lake)
SIGHTS(arena)
SIGHTS(page)
SIGHTS(window)

}  // namespace
