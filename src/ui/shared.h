#pragma once

#include <string>

// Registers the panels and widgets that all features use. Call it before anything is shown.
void RegisterShared();

// Opens a web page in the browser, or shows a toast if that fails.
void OpenPage(const std::string& address);

// Shows a toast about a failure, unless the reply's handler shows a better one.
void ShowFailure(std::string_view text);

// Removes the toasts that still wait, for example when the player gains many levels in a row.
void DropWaitingNotes();

// RegisterShared calls these.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
