#pragma once

#include <string>

// Registers the panels and widgets that all features use. Call it before anything is shown.
void RegisterShared();

// Opens a web page in the browser, or shows a toast if that fails.
void OpenPage(const std::string& address);

// Shows a toast about a failed request at the end of the frame. If another toast has given the
// reason by then, this one isn't shown.
void ShowFailure(std::string_view text);

// Toasts wait until there is room for them on the screen. Deletes the waiting ones, except those
// that tell how the hero's attributes have changed.
void DropWaitingNotes();

// RegisterShared calls these.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
