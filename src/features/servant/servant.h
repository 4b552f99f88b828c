#pragma once

#include <array>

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
