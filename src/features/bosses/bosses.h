#pragma once

#include <string>

void RegisterBosses();

struct QuantityOffer;
QuantityOffer FieldFights();  // for buying more fights against field bosses
int FieldCharms();            // the player's charms, each of which pays for such a fight
std::string WhyNoFieldFight(int bossID);

void RegisterOwnBosses();     // bosses that each player has for himself
void RegisterSharedBosses();  // bosses that the whole server fights
void RegisterFieldBosses();
void RegisterFestivalBosses();
void RegisterHelpBosses();      // bosses for which players call for help
void RegisterQuizAndWorship();  // the quiz and the worship
