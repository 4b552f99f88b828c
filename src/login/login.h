#pragma once

// Registers panels that aren't in the table uiData, because they open before it is loaded.
void RegisterLogin();

// Register panels that are only opened by their names.
void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();

// Registers what the dialogs for reconnecting and for leaving the game do.
void RegisterLeaving();
