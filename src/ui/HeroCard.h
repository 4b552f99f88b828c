#pragma once

#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// A hero as a card: the player's main character, or a partner.
//
//   Rows<HeroCard> heroes{this, "list", &HuobanPanel::OnHeroTap, 4};
//   heroes.Fill(ids, &HeroCard::ShowHero);
class HeroCard : public Component {
 public:
  void Show(const CharacterData& character);
  // By the hero's id: as the player's own one, or covered while he has none.
  void ShowHero(int id);
  // Of other players, or in a table.
  struct Hero {
    int id = 0;
    int level = 0, reborn = 0, rank = 0;  // 120级, 2转, 3阶
    int place = 0;                        // in the line-up
  };
  void Show(const Hero& hero);
  void Clear();  // an empty place

  void SetChosen(bool isChosen) const { chosen.SetActive(isChosen); }
  void SetCover(const std::string& text) const;  // says why he can't be used; nothing uncovers him

 private:
  OwnLook look{this, "HeroCard"};
  Image photo{this, "HeroCard/photo"};
  Label lvText{this, "HeroCard/lvText"};
  Label nameText{this, "HeroCard/nameText"};
  Label growthText{this, "HeroCard/growthText"};
  Image equipedTips{this, "HeroCard/equipedTips"};
  Image activeBg{this, "HeroCard/activeBg"};
  Label activeText{this, "HeroCard/activeBg/Text"};
  Image chosen{this, "HeroCard/chosen"};
};
