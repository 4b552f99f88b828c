#pragma once

// What the game gives to whoever comes back, and its advice for beginners.
void RegisterWelfare();

void RegisterSignIn();
void RegisterAdvice();
