#pragma once

// Registers the panels that are used before the game scene. Unlike other panels they aren't in the
// table uiData, because they are needed before the tables are loaded.
void RegisterLogin();

// Register panels that are only opened by their names.
void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();

// Registers what the dialogs for reconnecting and for leaving the game do when the player confirms
// them.
void RegisterLeaving();
