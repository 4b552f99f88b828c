#pragma once

// The road to immortality: realms and their tasks, the spirit root, insight, titles, the
// tribulation, and the world above.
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
