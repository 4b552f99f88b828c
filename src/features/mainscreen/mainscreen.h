#pragma once

// Registers the main screen with its status bar, tabs, home page and settings.
void RegisterMainScreen();

// RegisterMainScreen calls these.
void RegisterMenuBtn();
void RegisterMenuPanel();
void RegisterVolmnPanel();
void RegisterRoutes();
