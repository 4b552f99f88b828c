#pragma once

// Registers the panels with gifts and rewards, such as the daily sign-in, and the advice for
// beginners.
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

bool IsFestivalOn();  // returns whether there is a festival with tasks now

constexpr int firstRechargeChest = 11001;
