#pragma once

#include "ui/Series.h"

// Registers the panels of the spirit servant (lingpu), who fights and shops for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// The types of the servant's work in the table lingPuData. AtOnce means a single request.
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

// The types of the servant's reports. LingPuInfoPanel receives the type as its first parameter:
//
//   MyLauncher::BaseCreatorShow("LingPuInfoPanel", int(ServantReport::Gate), gains);
enum class ServantReport { Sweep = 1, Gate, Boss, Tower = 8, QuickFight = 10, Smelting = 12 };

// The servant's settings: two switches, and two limits for his purchases each day.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 if the player has no servant
void ChangeSetting(ServantSetting which, int value);

// Call it when the servant's work was interrupted, so that his report says so.
void SayInterrupted(Series::End end);
