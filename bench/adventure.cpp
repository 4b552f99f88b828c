/*
 * Plays an hour of game time on a hidden stage and reports how much heap it leaves behind and how
 * many fights ended. Tables, player, components and panels are set up before the scene is loaded.
 * After that, `play` drives the frames and hands out a reward when a fight is over.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "config/NetManager.h"
#include "config/csvmanager.h"
#include "core/Main.h"
#include "engine/Stage.h"
#include "features/combat/CombatUI.h"
#include "features/combat/combat.h"
#include "features/mainscreen/mainscreen.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "theme/Theme.h"
#include "ui/shared.h"

namespace {

// An hour of the adventure, as fast as it goes. The memory that it leaves behind is measured from
// the tenth minute on, when all that the game keeps is there.
void HourOfAdventure(benchmark::State& state) {
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  Stage stage{Screen::Kind::Hidden};
  stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  Varne::NetRunTime net;
  PlayerInfoForSocket player;
  player.playerName = "云中君";
  player.mapID = player.maxMapID = 1001;
  player.vipLevel = 1;
  player.character01 = std::make_shared<CharacterData>();
  player.character01->id = CharacterData::mainCharacter;
  player.character01->job = player.character01->lv = 1;
  BattleProperty& stats = player.character01->battleProperty;
  stats._hpMax = 2000;
  stats._atkMin = stats._atkMax = 40;
  SceneObject& root = stage.Root().Make("Main");
  root.KeepAcrossScenes();
  root.Add<Main>();
  root.Add<LogicModel>();
  root.Add<NetManager>();
  RegisterShared();
  RegisterMainScreen();
  RegisterCombat();
  stage.scenes.Load("003");
  stage.Frame(0);

  constexpr float frame = 0.1f;
  size_t fights = 0;
  const auto play = [&](float minutes) {
    for (float left = minutes * 60; left > 0; left -= frame) {
      // The state before the frame is compared with that after it, so a fight counts once, in the
      // frame in which it stops running.
      const bool wasFighting = CombatUI::_instance->IsRunning();
      stage.Frame(frame);
      if (!wasFighting || CombatUI::_instance->IsRunning()) continue;
      ++fights;
      // The result is made up here: a success with 18 experience, however the fight went.
      Adventure::_instance->OnReward(Adventure::Prize::OfMap,
                                     {{.IsSuccess = true, .charExp1 = 18}});
    }
    return double(mallinfo2().uordblks);
  };
  for (auto _ : state) {
    // 10 minutes are about 6000 frames of 0.1 s. Their end is the baseline for the 50 minutes that
    // follow.
    const double before = play(10);
    state.counters["grownKB"] = (play(50) - before) / 1024;
  }
  state.counters["fights"] = double(fights);
}
BENCHMARK(HourOfAdventure)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
