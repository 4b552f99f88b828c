#pragma once

// Registers the panels for the player's way to immortality: realms, the spirit root, insight,
// titles, tribulations and the ascension.
void RegisterRealm();

void RegisterRealms();
void RegisterSpiritRoot();
void RegisterElements();
void RegisterExperience();
void RegisterTitles();
void RegisterTribulation();
void RegisterAscension();
void RegisterRebirth();
void RegisterAscensionHub();
