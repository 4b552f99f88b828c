#pragma once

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
