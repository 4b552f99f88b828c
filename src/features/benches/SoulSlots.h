#pragma once

#include "features/benches/BenchCell.h"
#include "player/OwnedPiece.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"

// Shows the souls in a piece of equipment, one slot for each element, and a box for a soul to add.
class SoulSlots final : public Component {
 public:
  void Show(const OwnedPiece& shown);
  void Forget() { chosen = {}; }       // Empties the box.
  void SetIn();                        // Sets the soul from the box into the equipment.
  std::string WhyNotSettable() const;  // Returns why SetIn can't be done now, or an empty text.

 private:
  void ShowCell(BenchCell& cell, int element) const;
  void ShowBox() const;
  void OnCellClick(int element);
  void OnBoxClick();
  void Choose(const Shared<InventoryItem>& soul);
  void Send();
  int LeftSpirit() const;

  Rows<BenchCell> cells{this, "cells", &SoulSlots::OnCellClick};
  Label spiritText{this, "spiritText"};
  Button box{this, "box", &SoulSlots::OnBoxClick};
  ItemIcon boxIcon{this, "box/icon"};
  Label boxText{this, "box/name"};

  OwnedPiece piece;
  Shared<InventoryItem> equipment;  // the current record of the piece
  Shared<InventoryItem> chosen;     // the soul in the box
};

// Returns the soul for an element (0 metal, 1 wood, 2 water, 3 fire, 4 earth), or nullptr.
const Inventory* SoulAt(const InventoryItem& piece, size_t element);
