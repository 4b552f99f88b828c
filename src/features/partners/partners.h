#pragma once

#include <string>

#include "engine/Shared.h"

class CharacterData;

void RegisterPartners();

// Asks the player whether he accepts the price for which this hero joins him.
void AskToJoin(int hero);

// Returns 可升级 (can level up), 可进化 (can evolve), 待进化 (must evolve first) or an empty text.
std::string NextGrowth(const Shared<CharacterData>& partner);

enum class GrowthTab { Levels, Evolution };
void ShowPartnerGrowth(const Shared<CharacterData>& partner, GrowthTab tab = GrowthTab::Levels);
void ShowPartnerRebirth(const Shared<CharacterData>& partner);

void RegisterRoster();
void RegisterPartnerSheet();
void RegisterPartnerGrowth();
void RegisterPartnerTraining();
void RegisterPartnerRebirth();
void RegisterAptitudeRolls();
void RegisterMarrowWashing();
void RegisterGuidingPool();
void RegisterCardSynthesis();
