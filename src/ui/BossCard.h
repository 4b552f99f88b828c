#pragma once

#include <optional>
#include <string>

#include "ui/OwnLook.h"
#include "ui/Widgets.h"

struct BossData;
struct Monster;

// Who is fought as this boss: the first monster of the first fight on its map. None when the tables
// don't say.
const Monster* MonsterOf(const BossData& boss);
// 60级 石魔, or 金丹期 劫云 for a boss with a realm.
std::string LevelAndName(const BossData& boss);

// What is known of a boss besides its row.
struct BossState {
  std::optional<int64_t> hp = {};  // left; without, it has all of them
  double factor = 1;               // of the hit points that the tables give it
  std::string name = {};           // in place of its level and name
  std::string hpText = {};         // in place of 12万/50万
  std::string desc = {};           // in place of its description
  float size = 1;                  // of its picture
};

// A boss: its picture, name, hit points and description, and a mark when it has been killed.
//
//   Nested<BossCard> card{this, "BossHp"};
//   card->Show(row, {.hp = info.leftHP, .factor = info.hPTimes + 1.0});
class BossCard : public Component {
 public:
  void Show(const BossData& boss, const BossState& state = {});
  // The same for a monster that is no boss: unhurt, and as many times stronger.
  void Show(const Monster& monster, const std::string& name, std::string words, float factor = 1);
  void SetHp(int64_t left, int64_t full) const;  // after that one
  // A line or several below the hit points; nothing after Show.
  void SetNote(std::string text) const { note.SetText(std::move(text)); }
  void Clear(const std::string& reason);  // there is none, for this reason

 private:
  void Occupy(const std::string& name, std::string description) const;

  OwnLook look{this, "BossCard"};
  Image icon{this, "BossCard/icon"};
  Image killTips{this, "BossCard/killTips"};
  Label levelText{this, "BossCard/levelText"};
  Bar hpSlider{this, "BossCard/hpSlider"};
  Label hpText{this, "BossCard/hpText"};
  Label note{this, "BossCard/note"};
  Group words{this, "BossCard/words"};
  Label proText{this, "BossCard/words/proText"};
  Image lair{this, "BossCard/lair"};
  Group vacant{this, "BossCard/vacant"};
  Label reasonText{this, "BossCard/vacant/Text"};
};
