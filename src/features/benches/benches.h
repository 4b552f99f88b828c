#pragma once

#include <cstdint>
#include <string>

struct OwnedPiece;

void RegisterBenches();

// Opens a panel for changing this equipment. When it is closed, the details window opens again.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// Returns whether the panel is open, and the player hasn't chosen another piece of equipment there.
// Check this before you close the panel after a reply, because the reply may come late.
bool IsOnBench(const std::string& uiName, int64_t equipment);

// What the player wants to do with the item that he chooses: add an attribute to his own equipment,
// add one to a partner's equipment or a treasure's part, or take equipment apart.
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
