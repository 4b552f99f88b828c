#pragma once

// Registers the game's main scene with its status bar and tabs, the home page, the system menu and
// the settings.
void RegisterMainScreen();

// RegisterMainScreen calls these.
void RegisterMenuBtn();
void RegisterMenuPanel();
void RegisterVolmnPanel();
void RegisterRoutes();
