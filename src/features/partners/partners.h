#pragma once

#include <string>

#include "engine/Shared.h"

class CharacterData;

// Registers the panels for the player's partners, the heroes who fight beside him.
void RegisterPartners();

// Asks the player whether he wants to pay for this hero to join him. The dialog names the price.
void AskToJoin(int hero);

// Returns 可升级 if the partner can gain a level now, 可进化 if he can evolve, or 待进化 if he must
// evolve before his next level. In other cases the text is empty.
std::string NextGrowth(const Shared<CharacterData>& partner);

// ShowPartnerGrowth opens the page where a partner gains levels, or its second tab, where he
// evolves. ShowPartnerRebirth opens the page for his rebirth.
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
