#pragma once

#include "ui/Series.h"

// The spirit servant, who sweeps, fights, smelts and shops for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// What he can do, in the numbers of the table.
enum ServantWork {
  Dungeons = 1,
  AtOnce = 2,
  BestGear = 3,
  Switches = 4,
  OwnBosses = 5,
  HelpBosses = 6,
  TeamDungeons = 7,
  Towers = 8,
  Shopping = 9,
  QuickFights = 10,
  SmeltNow = 12,
  FieldBosses = 13
};

// What his report tells, in a window of its own: BaseCreatorShow("LingPuInfoPanel", int(…), …).
enum class ServantReport { Sweep = 1, Gate, Boss, Tower = 8, QuickFight = 10, Smelting = 12 };

// What he is told to do by himself, in the order of the server's list.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 without a servant
void ChangeSetting(ServantSetting which, int value);

// His report says so when a run ends before its time, and a toast when the connection was lost.
void SayInterrupted(Series::End end);
