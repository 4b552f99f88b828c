#pragma once

// Gifts for players who come back each day, and advice for beginners.
void RegisterWelfare();

void RegisterSignIn();
void RegisterAdvice();
void RegisterWelfareHub();
void RegisterChests();
void RegisterRechargePacks();
void RegisterHolidayTasks();
void RegisterShare();
void RegisterWheel();
void RegisterNewcomerGifts();
void RegisterClearRewardCard();
void RegisterTransfers();
void RegisterWelfareDots();

bool IsFestivalOn();  // whether a festival with tasks is on

constexpr int firstRechargeChest = 11001;
