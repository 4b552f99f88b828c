#pragma once

#include <string>

void RegisterShared();

// Opens a web page in the browser, or shows a toast if that fails.
void OpenPage(const std::string& address);

// Shows a toast about a failed request, unless another toast gives the reason in the same frame.
void ShowFailure(std::string_view text);

// Deletes the toasts that still wait for room on the screen, except those about changed attributes.
void DropWaitingNotes();

// RegisterShared calls these.
void RegisterToasts();
void RegisterOverlays();
void RegisterOptions();
void RegisterQuantityDialog();
