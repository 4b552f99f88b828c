#pragma once

// Registers panels that are used before the table uiData, which lists all others, is loaded.
void RegisterLogin();

// Register panels that are only opened by their names.
void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();

// Registers what the dialogs for reconnecting and for leaving the game do.
void RegisterLeaving();
