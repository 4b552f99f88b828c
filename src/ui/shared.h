#pragma once

#include <string>

// The panels, and widgets that all features share. Call it before anything is shown.
void RegisterShared();

// Shows a page of the web in the player's browser, or says that there is none.
void OpenPage(const std::string& address);

// A note that something failed, unless the answer that follows says more.
void ShowFailure(std::string_view text);

// Notes that still wait for room aren't shown any more.
void DropWaitingNotes();

// Its pieces.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
