#pragma once

// The permanent frame of the game screen, its hubs, menu and settings.
void RegisterMainScreen();

// RegisterMainScreen calls these.
void RegisterMenuBtn();
void RegisterMenuPanel();
void RegisterVolmnPanel();
void RegisterRoutes();
