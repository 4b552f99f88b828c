#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// The gear and the treasures that characters wear.
void RegisterEquipment();
void RegisterTreasureSheets();  // called by RegisterEquipment

// Opens the sheet of a piece that the bag holds, or that a character wears: of gear, a treasure or
// a part of one.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Asks the server to dress the character with a piece of the bag. If he can't wear it, the player
// reads why, and the result is false.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Takes the piece off, if the bag has room for it.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Any work on gear that can still be traded binds it, so the player is asked first.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// The same before a character puts the piece on. If he can't wear it there is no question: the
// action tells why.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
