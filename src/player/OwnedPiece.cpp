#include "player/OwnedPiece.h"

#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"

// Returns the item with its newest values, or null if the wearer or the bag no longer has it.
Shared<InventoryItem> OwnedPiece::Find() const {
  if (!it) return {};
  if (character) {
    const auto worn = character->equipInCharacterItemData.find(it->index);
    return worn == character->equipInCharacterItemData.end() ? nullptr : worn->second->it;
  }
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  for (const auto* bag : {&player.inventoryItemlist, &player.magicWeaponItemList})
    if (const auto owned = bag->find(it->index); owned != bag->end()) return owned->second;
  return {};
}

int OwnedPiece::WearerIndex() const {
  return character ? character->index : 0;
}
