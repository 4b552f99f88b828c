#pragma once

#include <cstdint>

// What becomes of a player who fails the last tribulation of the mortal world: he begins again with
// the first realm, or goes on without a body. In TocDuJieDeal::type.
namespace Fate {
enum : int32_t { Reborn = 1, Bodiless };
}

void RegisterRealm();

void RegisterRealmPage();
void RegisterSpiritRoot();
void RegisterElements();
void RegisterExperience();
void RegisterTitles();
void RegisterTribulation();
void RegisterAscension();
void RegisterRebirth();
void RegisterAscensionHub();
