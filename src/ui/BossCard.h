#pragma once

#include <optional>
#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct BossData;
struct Monster;

// Returns the first monster on the boss's map, which is the boss itself, or nullptr if it has none.
const Monster* MonsterOf(const BossData& boss);
// Returns the boss's level and name, such as "60级 石魔". If the player needs a certain realm of
// cultivation for the fight, the text has this realm in place of the level.
std::string LevelAndName(const BossData& boss);

// The state of a boss. What isn't set here is taken from the tables.
struct BossState {
  std::optional<int64_t> hp = {};  // that the boss has left; if this isn't set, he has lost none
  double hpFactor = 1;             // multiplies the hit points in the table
  std::string name = {};           // replaces the level and the name
  std::string hpText = {};         // replaces a text such as 12万/50万
  std::string desc = {};           // replaces the description
  float size = 1;                  // the scale of the picture
  bool isInReach = true;           // whether the player's level or realm allows him to fight it
};

// Shows a boss with its picture, name, hit points and description:
//
//   Nested<BossCard> card{this, "BossHp"};
//   card->Show(row, {.hp = info.leftHP, .hpFactor = info.hPTimes + 1.0});
class BossCard : public Component {
 public:
  void Show(const BossData& boss, const BossState& state = {});
  // Shows an ordinary monster instead of a boss.
  void Show(const Monster& monster, const std::string& headline, std::string desc,
            float hpFactor = 1);
  void SetHp(int64_t left, int64_t full) const;  // call it after Show(monster, …)
  // Shows additional lines below the hit points. Call this after Show, because Show removes them.
  void SetNote(std::string text);
  // Shows that there is no boss, and why. `awaited` is a name in assets/drawings/lairs.txt, which
  // says what his lair looks like before he comes.
  void Clear(const std::string& reason, const std::string& awaited = "首领");

 private:
  void OnFrame(float) override;
  void ShowPicture(const std::string& name, float size, bool isDead) const;
  void ShowDescription(std::string description);
  void Arrange();

  OwnLook look{this, "BossCard"};
  Image face{this, "BossCard/icon"};
  Image body{this, "BossCard/body"};
  Image killTips{this, "BossCard/killTips"};
  Group headline{this, "BossCard/headline"};
  Image lock{this, "BossCard/headline/lock"};
  Label levelText{this, "BossCard/headline/levelText"};
  Bar hpSlider{this, "BossCard/hpSlider"};
  Label hpText{this, "BossCard/hpText"};
  Label note{this, "BossCard/note"};
  Group words{this, "BossCard/words"};
  Label proText{this, "BossCard/words/proText"};
  Image lair{this, "BossCard/lair"};
  Label reasonText{this, "BossCard/reason"};

  std::optional<Vec2> arrangedFor;  // the card's size; empty while it shows no boss
};
