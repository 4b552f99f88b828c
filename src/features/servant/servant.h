#pragma once

#include "ui/Series.h"

// Registers the panels of the spirit servant (lingpu), who sweeps dungeons, fights, smelts
// equipment and goes shopping for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// The types of the servant's work, with the numbers that the table lingPuData uses. AtOnce stands
// for work that needs only a single request. Switches aren't work but settings, which are shown as
// toggles.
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

// The types of the servant's reports. The type is the first parameter of the panel that shows a
// report:
//
//   MyLauncher::BaseCreatorShow("LingPuInfoPanel", int(ServantReport::Gate), gains);
enum class ServantReport { Sweep = 1, Gate, Boss, Tower = 8, QuickFight = 10, Smelting = 12 };

// The servant's settings, in the order in which the server sends them. The first two are 1 or 0:
// whether he smelts spare equipment, and whether he uses the jade bed, which brings the player
// cultivation. The others say how many quick fights and dungeon attempts he may buy each day.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 if the player has no servant
void ChangeSetting(ServantSetting which, int value);

// Call this when the servant's work was broken off. The report then says so. After a lost
// connection a toast also tells the player to give him new work.
void SayInterrupted(Series::End end);
