#pragma once

// What is celebrated during the year: the calendar of activities and what only they open.
void RegisterFestivals();

void RegisterCalendar();
void RegisterRiverLanterns();
void RegisterRedEnvelopes();
void RegisterMoonPalace();
void RegisterWishingTree();
void RegisterHeavenlyBook();
void RegisterFair();  // with its booths:
void RegisterRace();
void RegisterRiddles();
void RegisterLanternStreet();
void RegisterSnowmen();
