#pragma once

#include <string>

#include "engine/Shared.h"

class CharacterData;

// The heroes who join the player: who fights, and how they grow.
void RegisterPartners();

// Asks whether that hero shall join the player for what he wants.
void AskToJoin(int hero);

// What he can have at once, another level or else evolution, or that he waits for it. Empty when
// there is nothing.
std::string NextGrowth(const Shared<CharacterData>& partner);

// The pages to which his sheet leads.
void ShowPartnerGrowth(const Shared<CharacterData>& partner, bool isEvolution = false);
void ShowPartnerRebirth(const Shared<CharacterData>& partner);

// Its pieces.
void RegisterRoster();
void RegisterPartnerSheet();
void RegisterPartnerGrowth();
void RegisterPartnerTraining();
void RegisterPartnerRebirth();
void RegisterAptitudeRolls();
void RegisterMarrowWashing();
void RegisterGuidingPool();
void RegisterCardSynthesis();
