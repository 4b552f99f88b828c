#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// Registers the panels for equipment and treasures (fabao), which can then be opened by name.
void RegisterEquipment();
void RegisterTreasureSheets();  // called by RegisterEquipment

// Opens the details window of an item. Without a wearer the item is in the bag.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Puts an item on a character. If he can't wear it, shows why and returns false.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Takes an item off. Returns false if the bag has no room for a treasure.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Runs an action. If it makes the equipment untradable, the player must first confirm it.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// Runs `action`, which must call PutOn. Asks the player first if this makes the item untradable.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
