#pragma once

// What the game gives to whoever comes back, and its advice for beginners.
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

bool IsFestivalOn();  // one with tasks

constexpr int firstRechargeChest = 11001;
