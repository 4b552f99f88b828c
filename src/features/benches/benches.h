#pragma once

#include <string>

struct OwnedPiece;

// The places where gear, gems and souls are changed.
void RegisterBenches();

// Opens one of those to which the sheet of a piece leads. The sheet comes back when it is closed.
void OpenBench(const std::string& uiName, const OwnedPiece& piece);

// What "CommonChoosePanel" is opened for: another attribute by reforging, of gear or of what is
// rarer, or taking a piece apart.
enum class EquipShowType { ChongZhuZhuJia01 = 4, ChongZhuZhuJia02, EquipChaiJie };

// Merges gems of that kind into higher ones.
void ShowGemMerge(int gemID);

// Its pieces.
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
