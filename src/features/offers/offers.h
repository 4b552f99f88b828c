#pragma once

// Registers the panels that sell something for real money, and those of the battle pass. It calls
// the functions below.
void RegisterOffers();

void RegisterPayment();
void RegisterRecharge();
void RegisterMembership();
void RegisterPointShops();
void RegisterCards();
void RegisterLots();
void RegisterEventPacks();
void RegisterRestartClaim();
void RegisterGiftCodes();
void RegisterPass();
void RegisterPassTasks();
void RegisterPassRewards();
void RegisterPassOffers();
void RegisterGarments();
