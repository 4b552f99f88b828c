#pragma once

// Requests the list of players who stay in a blessed land. The reply opens the land's page.
void VisitBlessedLand(int land);

void RegisterPalace();
