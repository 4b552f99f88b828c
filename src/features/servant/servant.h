#pragma once

#include "ui/Series.h"

// Registers the panels of the spirit servant (lingpu), who fights and shops for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// What a button on the servant's panel does. AtOnce sends just one request to the server, and
// Switches turns a setting on or off. The table lingPuData contains the same numbers.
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

// The types of the servant's reports. LingPuInfoPanel receives the type as its first parameter.
enum class ServantReport { Sweep = 1, Gate, Boss, QuickFight = 10, Smelting = 12 };

// What the player's servant may do by himself. Smelting and JadeBed are 1 if he may do this work,
// otherwise 0. QuickFights and DungeonEntries are how many of these he may buy each day.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 if the player has no servant
inline bool MaySmelt() {
  return SettingOf(ServantSetting::Smelting) == 1;
}
void ChangeSetting(ServantSetting which, int value);

// Tells the player that his servant's work was interrupted, and if the connection was the reason.
void SayInterrupted(Series::End end);
// Call this when the player gives his servant new work. Its report mustn't say 任务中断.
void ForgetInterruption();
