#pragma once

#include <string>

struct OwnedPiece;

// Registers the panels where equipment, gems and souls are changed.
void RegisterBenches();

// Opens the panel `uiName`, where equipment is changed, from the details window of this equipment.
// The window comes back when the player closes the panel.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// The parameter of the panel "CommonChoosePanel", which says what the panel does. With the first
// value it adds an attribute to reforged common equipment, and with the second one to reforged
// equipment of partners and parts of treasures. With EquipChaiJie, or without a parameter, it takes
// equipment apart.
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
