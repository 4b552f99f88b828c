#pragma once

#include "ui/Rows.h"

// Like Rows, but a tap passes the item itself to the handler (here a hero's id), not its position:
//
//   ItemRows<HeroCard, int> heroes{this, "heroes", &HuobanPanel::OnHeroTap, 4};
//   heroes.Fill(ids, &HeroCard::ShowHero);
//   void HuobanPanel::OnHeroTap(int id);
template <class T, class Item>
class ItemRows : public Rows<T> {
 public:
  template <class Owner, HandlerOf<Owner, Item> Handler>
  ItemRows(Owner* panel, std::string_view path, Handler onTap, int columns = 1)
      : Rows<T>(
            panel, path, [this](int index) { tapped(items.at(index)); }, columns),
        tapped(panel, onTap) {}

  template <class FillRow>
  void Fill(std::vector<Item> shown, FillRow fill) {
    items = std::move(shown);
    Rows<T>::Fill(items, fill);
  }

 private:
  Callback<Item> tapped;
  std::vector<Item> items;
};
