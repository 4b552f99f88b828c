#pragma once

#include <any>
#include <string>

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

class CharacterData;
struct ShenTaiData;

// The stars of a slot for a divine womb (shentai), which strengthens a partner.
struct WombStars {
  WombStars(const CharacterData& partner, size_t slot);

  int star = 0;  // the number of stars
  int exp = 0;
  int next = 0;  // the experience for the next star; if there is none, for the last one
  bool isTop = true;

  std::string Row() const;   // ★★★☆☆
  std::string Text() const;  // 经验：460/1100
};

// Returns the divine womb (shentai) in this slot of the partner, or nullptr if it is empty.
const ShenTaiData* WombIn(const CharacterData& partner, size_t slot);
void ShowWombIcon(const Image& icon, const ShenTaiData* kind);

// Describes how much a divine womb adds to the partner's attributes, and by which formula.
std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star);

// Returns the level of a partner's dao womb (the source of his aptitudes), such as
// 28（经验：40000/31000）.
std::string WombLevel(const CharacterData& partner);

// Returns the partner in a panel's parameter, or by default the first one who was reborn.
Shared<CharacterData> PartnerFor(const std::any& param);

// Return the grade of a partner's aptitudes, and the progress towards the next grade.
std::string GuijieNameOnPage(const CharacterData& partner);
std::string GuijieProgressOnPage(const CharacterData& partner);

// One of a partner's five slots, with the divine womb (shentai) that strengthens him.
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

// A partner's five slots for divine wombs (shentai), which strengthen him.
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
