#pragma once

#include <string>

struct OwnedPiece;

// The pages on which gear, gems and souls are changed.
void RegisterBenches();

// Opens a bench to which the sheet of a piece leads. The sheet comes back when the bench is closed.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// What "CommonChoosePanel" is opened for: to give a reforged piece one more attribute, in common
// gear or in rarer pieces, or to take a piece apart.
enum class EquipShowType { ChongZhuZhuJia01 = 4, ChongZhuZhuJia02, EquipChaiJie };

// Opens the page that merges gems of that kind into the next level.
void ShowGemMerge(int gemID);

// Called by RegisterBenches.
void RegisterEquipStrong();
void RegisterGaiZao();
void RegisterEquipQianming();
void RegisterEquipChuanCheng();
void RegisterXianLian();
void RegisterSeals();    // unsealing, and what unsealed gear takes
void RegisterEffects();  // injecting an effect, and passing it on
void RegisterGems();
void RegisterGemMerge();
void RegisterSouls();
void RegisterShenBing();  // divine weapons
void RegisterRonglian();  // the furnace
void RegisterSmallViews();
void RegisterGearQuestions();
