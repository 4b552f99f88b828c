#pragma once

// Registers panels that aren't in the table uiData, because they open before it is loaded.
void RegisterLogin();

void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();
void RegisterLeaving();
