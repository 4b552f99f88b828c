#pragma once

// The panels from the first start to the game scene. They stand outside the UI table: they are
// needed before there is one.
void RegisterLogin();

// Those that are opened by their names only.
void RegisterServerList();
void RegisterGuestTrial();
void RegisterAgeNotice();
void RegisterAgreements();

// The questions of whoever loses the connection or leaves.
void RegisterLeaving();
