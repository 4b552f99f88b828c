#pragma once

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class InventoryItem;
struct ShopItemData;

// Returns how often the player has pawned what this offer gives back, minus what he bought back.
int TimesPawned(const ShopItemData& offer);

// A row with something that the pawnshop accepts, and what it pays.
class DiangdangItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer) {
    shopItemData = offer;
    UpdateShow();
  }

 private:
  void UpdateShow();
  void OnBtnClick();
  std::string WhyNoPawning() const;

  OwnLook look{this, "PawnItemUI"};
  Image titleIcon{this, "PawnItemUI/titleIcon"};
  Label nameText{this, "PawnItemUI/nameText"};
  Label conditionText{this, "PawnItemUI/conditionText"};
  Label descText{this, "PawnItemUI/descText"};
  Button getBtn{this, "PawnItemUI/GetBtn", &DiangdangItemUI::OnBtnClick, "典当",
                &DiangdangItemUI::WhyNoPawning};

  const ShopItemData* shopItemData = nullptr;
};

// A row with something that the player has pawned and can buy back.
class ShuHuiItemUI final : public Component {
 public:
  void SetItemData(const ShopItemData* offer) {
    shopItemData = offer;
    UpdateShow();
  }

 private:
  void UpdateShow();
  void OnBtnClick();
  std::string NothingPawned() const;
  void ChoosePiece();
  void ReturnFor(const InventoryItem& piece);

  OwnLook look{this, "PawnItemUI"};
  Image titleIcon{this, "PawnItemUI/titleIcon"};
  Label nameText{this, "PawnItemUI/nameText"};
  Label conditionText{this, "PawnItemUI/conditionText"};
  Label descText{this, "PawnItemUI/descText"};
  Button getBtn{this, "PawnItemUI/GetBtn", &ShuHuiItemUI::OnBtnClick, "赎回",
                &ShuHuiItemUI::NothingPawned};

  const ShopItemData* shopItemData = nullptr;
};
