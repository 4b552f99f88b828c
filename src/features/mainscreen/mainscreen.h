#pragma once

// Registers the status bar, the tabs, the home page and the settings.
void RegisterMainScreen();

// RegisterMainScreen calls these.
void RegisterMenuBtn();
void RegisterMenuPanel();
void RegisterVolmnPanel();
void RegisterRoutes();
