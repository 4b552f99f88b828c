#pragma once

#include <any>
#include <string>

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

class CharacterData;
struct ShenTaiData;

// How far a slot of a partner's dao womb is, by what it has absorbed.
struct WombStars {
  WombStars(const CharacterData& partner, size_t slot);

  int star = 0;  // the last one reached
  int exp = 0;
  int next = 0;  // what the next star takes, or at the top the last one took
  bool isTop = true;

  std::string Row() const;   // ★★★☆☆
  std::string Text() const;  // 经验：460/1100
};

// The kind of womb in a slot; none for an empty one.
const ShenTaiData* WombIn(const CharacterData& partner, size_t slot);
void ShowWombIcon(const Image& icon, const ShenTaiData* kind);

// What a kind of womb adds to a partner, and why.
std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star);

// The level of a womb with its experience: 28（经验：40000/31000）.
std::string WombLevel(const CharacterData& partner);

// The partner whom a page was opened for. One that is opened by its name alone shows the first who
// was reborn.
Shared<CharacterData> PartnerFor(const std::any& param);

// The names of the pages about wombs call the seventh grade the top, though there is an eighth.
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

// The five slots, what they do together, and the ability that lights up once all of them are
// filled.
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
