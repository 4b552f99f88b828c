#pragma once

#include <string>

// Bosses of one's own, of the whole server, of other players and of festivals, with the hub of
// encounters, its quiz and its worship.
void RegisterBosses();

struct QuantityOffer;
QuantityOffer FieldFights();  // to buy more fights against field bosses
int FieldCharms();            // each pays for one of them
std::string WhyNoFieldFight(int bossID);

void RegisterOwnBosses();     // in the hub
void RegisterSharedBosses();  // fought by everybody
void RegisterFieldBosses();
void RegisterFestivalBosses();
void RegisterHelpBosses();  // of players who call for help
void RegisterQuiz();        // and the worship
