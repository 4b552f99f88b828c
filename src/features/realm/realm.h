#pragma once

// Registers the panels for the player's way to immortality, such as those for his realm of
// cultivation, his spirit root, his titles and the tribulations.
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
