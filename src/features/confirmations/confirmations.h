#pragma once

// What the player agrees to in features that have no screen yet. An action moves to its feature
// when that is written.
void RegisterConfirmations();

// Its pieces.
void AddItemConfirmations();
void AddSocialConfirmations();
