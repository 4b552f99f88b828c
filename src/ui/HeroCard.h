#pragma once

#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

class CharacterData;

// A card that shows a hero: the player's main character or a partner.
//
//   Rows<HeroCard> heroes{this, "list", &HuobanPanel::OnHeroTap, 4};
//   heroes.Fill(ids, &HeroCard::ShowHero);
class HeroCard : public Component {
 public:
  void Show(const CharacterData& character);
  // If the player doesn't have this hero yet, a text across the card says so.
  void ShowHero(int id);
  // The values on a card. In the line-up for a contest, they differ from those of the character.
  struct Hero {
    int id = 0;
    int level = 0, reborn = 0, rank = 0;  // 120级, 2转, 3阶
    int place = 0;                        // the place in the party, 0 for none
  };
  void Show(const Hero& hero);
  void Clear();  // shows an empty place

  void SetChosen(bool isChosen) const { chosen.SetActive(isChosen); }
  // Covers the card with the reason why the player can't choose this hero. "" uncovers it.
  void SetCover(const std::string& text) const;
  // Uncovers the card. A golden text says that the player can have this hero now.
  void SetReady(const std::string& text) const;

 private:
  OwnLook look{this, "HeroCard"};
  Image photo{this, "HeroCard/photo"};
  Label lvText{this, "HeroCard/lvText"};
  Label nameText{this, "HeroCard/nameText"};
  Label growthText{this, "HeroCard/growthText"};
  Image equipedTips{this, "HeroCard/equipedTips"};
  Image activeBg{this, "HeroCard/activeBg"};
  Label activeText{this, "HeroCard/activeBg/Text"};
  Label readyText{this, "HeroCard/readyText"};
  Image chosen{this, "HeroCard/chosen"};
};
