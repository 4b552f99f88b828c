#pragma once

#include <string>

#include "engine/Shared.h"

class CharacterData;

// The partners: heroes who join the player. This folder chooses who fights, and raises them.
void RegisterPartners();

// Asks whether that hero shall join the player, and names what he costs.
void AskToJoin(int hero);

// Says whether the partner can gain a level or evolve now, or needs evolution before his next
// level. Empty otherwise.
std::string NextGrowth(const Shared<CharacterData>& partner);

// These open the pages of a partner's growth and rebirth.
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
