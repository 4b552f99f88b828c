#pragma once

void RegisterFestivals();

void RegisterCalendar();
void RegisterRiverLanterns();
void RegisterRedEnvelopes();
void RegisterMoonPalace();
void RegisterWishingTree();
void RegisterHeavenlyBook();
void RegisterFair();  // Registers the temple fair by calling the following functions:
void RegisterRace();
void RegisterRiddles();
void RegisterLanternStreet();
void RegisterSnowmen();
