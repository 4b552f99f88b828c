#pragma once

#include <any>
#include <string>

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

class CharacterData;
struct ShenTaiData;

// The stars of one slot in a partner's dao womb (daotai). The slot gets a star each time the player
// has paid enough experience into it.
struct WombStars {
  WombStars(const CharacterData& partner, size_t slot);

  int star = 0;  // the number of stars
  int exp = 0;
  int next = 0;  // the experience for the next star; if there is none, for the last one
  bool isTop = true;

  std::string Row() const;   // ★★★☆☆
  std::string Text() const;  // 经验：460/1100
};

// Returns the divine womb (shentai) that fills a slot of the partner's dao womb, or nullptr if the
// slot is empty. Divine wombs increase his attributes.
const ShenTaiData* WombIn(const CharacterData& partner, size_t slot);
void ShowWombIcon(const Image& icon, const ShenTaiData* kind);

// Describes how much a divine womb adds to the partner's attributes, and by which formula.
std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star);

// Returns the level and the experience of the partner's dao womb, such as 28（经验：40000/31000）.
std::string WombLevel(const CharacterData& partner);

// Returns the partner who was passed to a panel as its parameter. Without a parameter it returns
// the first partner who was reborn, or nullptr if there is none.
Shared<CharacterData> PartnerFor(const std::any& param);

// Return texts for the panels about the grade of a partner's dao womb (daotai): its name, and how
// many re-rolls it takes to reach the next grade. The panels treat the seventh grade as the
// highest, although the table has an eighth.
std::string GuijieNameOnPage(const CharacterData& partner);
std::string GuijieProgressOnPage(const CharacterData& partner);

// One of the five slots in a partner's dao womb, with the name and the stars of the divine womb
// that fills it.
class ItemShenTongDaoTai final : public Component {
 public:
  void onSetInfo(const CharacterData& partner, size_t slot);
  void SetChosen(bool isChosen) const;

 private:
  Image icon{this, "icon"};
  Image chosen{this, "chosen"};
  Label nameText{this, "nameText"};
  Label starText{this, "starText"};
};

// The five slots of a partner's dao womb. Below them stand the effects of certain combinations, and
// an ability that the partner only has while each slot has at least one star.
class ShenTongBgInfo final : public Component {
 public:
  void onSetInfo(const CharacterData& partner);
  void OnTap(Callback<int> onTap) { tapped = std::move(onTap); }
  void Choose(int slot) const;  // -1 for none

 private:
  OwnLook look{this, "WombSlots"};
  Rows<ItemShenTongDaoTai> slots{this, "WombSlots/slots", [this](int slot) { tapped(slot); }};
  Label Text_JiHuoEffect{this, "WombSlots/Text_JiHuoEffect"};
  Label Text_ShenTongtitle{this, "WombSlots/Text_ShenTongtitle"};
  Label Text_ShenTongTips{this, "WombSlots/Text_ShenTongTips"};
  Label Text_ShenTongDesc{this, "WombSlots/Text_ShenTongDesc"};

  Callback<int> tapped;
};
