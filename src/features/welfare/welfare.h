#pragma once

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
