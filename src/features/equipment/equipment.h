#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// Registers the panels for the equipment and the treasures (fabao) that characters wear.
void RegisterEquipment();
void RegisterTreasureSheets();  // called by RegisterEquipment

// Opens the details window of a piece of equipment, a treasure or a part of one. The wearer is
// nullptr for an item in the bag.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Sends the request that puts an item from the bag on a character. If he can't wear it, shows the
// reason and returns false.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Sends the request that takes the item off. Returns false if there is no room for a treasure in
// the bag. For equipment only the server checks that.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Runs the action. If the item is equipment that can still be traded, the player is asked first,
// because the action binds it to him.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// Runs an action that puts the item on this character. If that would bind equipment which can still
// be traded, the player is asked first. If the character can't wear the item there is no question,
// because PutOn then only shows the reason.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
