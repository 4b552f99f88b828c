#pragma once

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
