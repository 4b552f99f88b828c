#pragma once

#include "ui/Series.h"

// The spirit servant, who sweeps dungeons, fights, smelts and shops for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// The kinds of work, with the numbers of the table.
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

// The kinds of reports. Each opens the panel: BaseCreatorShow("LingPuInfoPanel", int(…), …).
enum class ServantReport { Sweep = 1, Gate, Boss, Tower = 8, QuickFight = 10, Smelting = 12 };

// What the servant does without being told each time, in the order of the server's list.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 without a servant
void ChangeSetting(ServantSetting which, int value);

// Called when a run has ended early: the report says so, and after a lost connection also a note.
void SayInterrupted(Series::End end);
