#pragma once

#include "ui/Series.h"

// The spirit servant, who sweeps, fights, smelts and shops for the player.
void RegisterServant();

void RegisterServantQueue();
void RegisterServantReport();
void RegisterServantSettings();
void RegisterServantShop();
void RegisterBaits();

// What he is told to do by himself, in the order of the server's list.
enum class ServantSetting { Smelting, JadeBed, QuickFights, DungeonEntries };
int SettingOf(ServantSetting which);  // 0 without a servant
void ChangeSetting(ServantSetting which, int value);

// His report says so when a run ends before its time, and a toast when the connection was lost.
void SayInterrupted(Series::End end);
