#pragma once

#include <any>
#include <string>

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

class CharacterData;
struct ShenTaiData;

// The stars of a slot, which depend on the experience that it has absorbed.
struct WombStars {
  WombStars(const CharacterData& partner, size_t slot);

  int star = 0;  // how many there are
  int exp = 0;
  int next = 0;  // the experience for the next star, or that for the last one at the top
  bool isTop = true;

  std::string Row() const;   // ★★★☆☆
  std::string Text() const;  // 经验：460/1100
};

// Returns the kind of womb in a slot, or nullptr when it is empty.
const ShenTaiData* WombIn(const CharacterData& partner, size_t slot);
void ShowWombIcon(const Image& icon, const ShenTaiData* kind);

// Describes what a kind of womb adds to a partner, with the formula.
std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star);

// The level of a womb with its experience: 28（经验：40000/31000）.
std::string WombLevel(const CharacterData& partner);

// Returns the partner that a page was opened with. Without a parameter it is the first one who was
// reborn.
Shared<CharacterData> PartnerFor(const std::any& param);

// The grade of a womb's re-rolls as its pages show it. They call the seventh grade the top,
// although there is an eighth.
std::string GuijieNameOnPage(const CharacterData& partner);
std::string GuijieProgressOnPage(const CharacterData& partner);

// One slot of a womb.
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

// The five slots of a womb, their combined effects, and the ability that is active when all of them
// are filled.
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
