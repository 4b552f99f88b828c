#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// What characters wear.
void RegisterEquipment();
void RegisterTreasureSheets();  // a part of it

// Opens the sheet of a piece that the bag holds, or that a character wears: of gear, a treasure or
// a part of one.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Asks the server to dress the character with a piece of the bag. When he can't wear it, false: the
// player is told why.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Back into the bag, if that has room.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Gear that can still be traded is bound by whatever is done with it: asks the player first.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// The same before somebody wears it, unless he can't: then the action tells why.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
