#pragma once

#include <string>

struct OwnedPiece;

// Registers the panels where equipment, gems and souls are changed.
void RegisterBenches();

// Opens one of these panels from the details window of a piece of equipment. The window comes back
// when the player closes the panel.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// The parameter with which the panel "CommonChoosePanel" is opened. With the first two values, the
// panel adds an attribute to reforged equipment: to common equipment, or to equipment of partners
// and parts of treasures. With the last value, or without a parameter, it takes equipment apart.
enum class EquipShowType { ChongZhuZhuJia01 = 4, ChongZhuZhuJia02, EquipChaiJie };

// Opens the panel that merges four of these gems into one of the next level.
void ShowGemMerge(int gemID);

// Called by RegisterBenches.
void RegisterEquipStrong();
void RegisterGaiZao();
void RegisterEquipQianming();
void RegisterEquipChuanCheng();
void RegisterXianLian();
void RegisterSeals();    // Breaks seals, and changes equipment whose seal is broken.
void RegisterEffects();  // Adds special effects to equipment, or moves them to other equipment.
void RegisterGems();
void RegisterGemMerge();
void RegisterSouls();
void RegisterShenBing();  // divine weapons
void RegisterRonglian();  // the furnace
void RegisterSmallViews();
void RegisterGearQuestions();
