#pragma once

#include <cstdint>
#include <string>

struct OwnedPiece;

// Registers the panels for changing equipment, which can then be opened by name.
void RegisterBenches();

// Opens a panel for changing this equipment. Closing the panel returns to the details window.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// Returns whether this panel for changing equipment is open, and the player hasn't chosen other
// equipment there. Ask before a reply closes or empties the panel, because the reply may come late.
bool IsOnBench(const std::string& uiName, int64_t equipment);

// What the panel "CommonChoosePanel" does with equipment: add an attribute, or take it apart.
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
