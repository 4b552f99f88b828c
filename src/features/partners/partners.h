#pragma once

#include <string>

#include "engine/Shared.h"

class CharacterData;

// Registers the panels for the player's partners, the heroes who fight beside him.
void RegisterPartners();

// Asks the player whether he wants to pay for this hero to join him.
void AskToJoin(int hero);

// Returns 可升级 (can level up), 可进化 (can evolve), 待进化 (must evolve first) or an empty text.
std::string NextGrowth(const Shared<CharacterData>& partner);

// If isEvolution is true, the page opens on the tab where the partner evolves.
void ShowPartnerGrowth(const Shared<CharacterData>& partner, bool isEvolution = false);
void ShowPartnerRebirth(const Shared<CharacterData>& partner);

// RegisterPartners calls these.
void RegisterRoster();
void RegisterPartnerSheet();
void RegisterPartnerGrowth();
void RegisterPartnerTraining();
void RegisterPartnerRebirth();
void RegisterAptitudeRolls();
void RegisterMarrowWashing();
void RegisterGuidingPool();
void RegisterCardSynthesis();
