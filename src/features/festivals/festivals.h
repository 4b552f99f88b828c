#pragma once

// Festivals: the calendar of activities, and the pages that are open only during one.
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
