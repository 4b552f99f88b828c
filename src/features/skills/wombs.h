#pragma once

#include <any>
#include <string>

#include "engine/Shared.h"
#include "ui/OwnLook.h"
#include "ui/Rows.h"

class CharacterData;
struct ShenTaiData;

// How many stars a partner's ability (shentai) has. It needs experience to get more.
struct WombStars {
  WombStars(const CharacterData& partner, size_t slot);

  int star = 0;  // the number of stars
  int exp = 0;
  int next = 0;  // the experience for the next star; if there is none, for the last one
  bool isTop = false;

  std::string Row() const;   // ★★★☆☆
  std::string Text() const;  // 经验：460/1100
};

const ShenTaiData* WombIn(const CharacterData& partner, size_t slot);
void ShowWombIcon(const Image& icon, const ShenTaiData* kind);

std::string WombEffect(const CharacterData& partner, const ShenTaiData& kind, int star);

// Returns the level of a reborn partner's womb of power (daotai), such as 12（经验：300/5000）.
std::string WombLevel(const CharacterData& partner);

// Returns the partner that `param` contains, or else the player's first reborn partner.
Shared<CharacterData> PartnerFor(const std::any& param);

// Return the name of a partner's grade (guijie), and how far he is from the next grade.
std::string GuijieNameOnPage(const CharacterData& partner);
std::string GuijieProgressOnPage(const CharacterData& partner);

// One of a partner's five abilities (shentai), or an empty slot for one.
class ItemShenTongDaoTai final : public Component {
 public:
  void onSetInfo(const CharacterData& partner, size_t slot);
  void SetChosen(bool isChosen) const { chosen.SetActive(isChosen); }

 private:
  Image icon{this, "icon"};
  Image chosen{this, "chosen"};
  Label nameText{this, "nameText"};
  Label starText{this, "starText"};
};

// A partner's five abilities (shentai), and the bonuses that he gets for having them together.
class ShenTongBgInfo final : public Component {
 public:
  void onSetInfo(const CharacterData& partner);
  void OnTap(Callback<int> onTap) { tapped = std::move(onTap); }
  void Choose(int slot) const;  // -1 for none

 private:
  void ShowSharedBonus(int stars);

  OwnLook look{this, "WombSlots"};
  Rows<ItemShenTongDaoTai> slots{this, "WombSlots/slots", [this](int slot) { tapped(slot); }};
  Label Text_JiHuoEffect{this, "WombSlots/Text_JiHuoEffect"};
  Label Text_ShenTongtitle{this, "WombSlots/Text_ShenTongtitle"};
  Label Text_ShenTongTips{this, "WombSlots/Text_ShenTongTips"};
  Label Text_ShenTongDesc{this, "WombSlots/Text_ShenTongDesc"};

  Callback<int> tapped;
};
