#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

void RegisterEquipment();
void RegisterTreasureSheets();  // called by RegisterEquipment

// Opens the details window of an item. Without a wearer the item is in the bag.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Puts an item on a character. If he can't wear it, shows why and returns false.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Takes an item off. Returns false if the item is a treasure and the bag for treasures is full.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Runs an action. If this makes the equipment untradable, asks the player first.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// Does the same for an action that puts the item on. The action must call PutOn.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
