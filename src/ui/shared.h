#pragma once

#include <string>

// Registers the panels and widgets that all features use. Call it before anything is shown.
void RegisterShared();

// Opens a web page in the browser of the device. If that fails, a toast says so.
void OpenPage(const std::string& address);

// Shows a toast about a failure, unless the handler of the same reply shows one that says more.
void ShowFailure(std::string_view text);

// Removes the toasts that are still waiting to be shown.
void DropWaitingNotes();

// RegisterShared calls these.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
