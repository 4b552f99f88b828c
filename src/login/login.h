#pragma once

// The panels from the first start to the game scene. They stand outside the UI table: they are
// needed before there is one.
void RegisterLogin();

// Panels that are only opened by their names.
void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();

// The questions for a player who loses the connection or leaves the game.
void RegisterLeaving();
