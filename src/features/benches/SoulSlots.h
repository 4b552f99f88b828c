#pragma once

#include "features/benches/BenchCell.h"
#include "player/OwnedPiece.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"

// The souls of a piece, one for each element, and the box from which another is set in. A tap on a
// soul takes it out; one on an empty place offers those that fit there.
class SoulSlots final : public Component {
 public:
  void Show(const OwnedPiece& shown);
  void Forget() { chosen = {}; }  // empties the box
  void SetIn();                   // what the button "镶嵌" does
  std::string WhyNot() const;     // and what hinders it

 private:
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
  Shared<InventoryItem> it;      // the piece as it is now
  Shared<InventoryItem> chosen;  // a stack of souls
};

// Returns the soul of that element in the piece, or nullptr.
const Inventory* SoulAt(const InventoryItem& piece, size_t element);
