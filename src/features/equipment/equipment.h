#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Shared.h"

class CharacterData;
class InventoryItem;

// Registers the panels for equipment and treasures (fabao): their details windows, and the dialogs
// in which the player puts them on or takes them apart.
void RegisterEquipment();
void RegisterTreasureSheets();  // called by RegisterEquipment

// Opens the details window of a piece of equipment, a treasure or a part of one. The wearer is
// nullptr for an item in the bag.
void ShowPiece(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});

// Sends the request that puts an item from the bag on a character. If he can't wear it, shows the
// reason and returns false.
bool PutOn(const InventoryItem& piece, const CharacterData& wearer);
bool MayWear(const InventoryItem& piece, const CharacterData& wearer);
// Sends the request that takes the item off. If it is a treasure and the bag is full, shows a
// message about this and returns false. For equipment the server checks whether the bag is full.
bool TakeOff(const InventoryItem& piece, const CharacterData& wearer);

// Runs an action that binds the item to the player. If the item is equipment that he could still
// trade, he must first confirm the text.
void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action);
// Runs `action`, which must call PutOn. If wearing the item would bind it to the player, he must
// first confirm this. If the character can't wear the item, the player isn't asked, and PutOn only
// shows why.
void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action);
