#pragma once

// Registers the panels that sell something for real money, and the battle pass.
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
