#pragma once

void RegisterMainScreen();
// RegisterMainScreen calls these functions.
void RegisterMenuBtn();
void RegisterMenuPanel();
void RegisterVolmnPanel();
void RegisterRoutes();
