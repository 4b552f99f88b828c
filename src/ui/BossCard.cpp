#include "ui/BossCard.h"

#include <cmath>

#include "config/boss.h"
#include "config/monster.h"
#include "core/ToolManager.h"
#include "player/terms.h"
#include "ui/SetAllActive.h"

const Monster* MonsterOf(const BossData& boss) {
  const MapData* map = Tables().mapData.Find(boss.mapid);
  if (!map || map->combatPointIDs.empty()) return nullptr;
  const CombatPoint* fight = Tables().combatPoint.Find(map->combatPointIDs[0]);
  if (!fight || fight->monsteridArray.empty()) return nullptr;
  return Tables().monster.Find(fight->monsteridArray[0]);
}

std::string LevelAndName(const BossData& boss) {
  if (boss.jingJieLv > 0)
    return fmt::format("{}期 {}", ToolManager::GetBigJingJieStr(boss.jingJieLv), boss.name);
  return fmt::format("{}级 {}", boss.lv, boss.name);
}

// Shows a monster's picture and description. `name` is the one in the monster's or boss's table.
void BossCard::ShowPictureAndDescription(const std::string& name, std::string description,
                                         float size) const {
  vacant.SetActive(false);
  icon.SetActive(true);
  icon.SetPicture(fmt::format("boss-portrait {:.0f} {}", 100 * size, name));
  if (proText.GetText() != description) words.ScrollToTop();
  proText.SetText(std::move(description));
  // The lair is a picture in the background. A long description or a low card has no room for it.
  constexpr float leastHeight = 350, margins = 268;
  const Vec2 card = Object().ScreenRect().size;
  const float textHeight = proText.PreferredHeight(card.x - margins);
  lair.SetActive(card.y > leastHeight && textHeight < card.y / 3);
  hpSlider.SetActive(true);
  SetNote("");
}

// Shows a boss from the table. What `state` contains takes the place of the table's values.
void BossCard::Show(const BossData& boss, const BossState& state) {
  const Monster* monster = MonsterOf(boss);
  const double fullHp = monster ? static_cast<double>(monster->hp) * state.hpFactor : 0;
  const int64_t hp = state.hp.value_or(static_cast<int64_t>(fullHp));
  ShowPictureAndDescription(boss.name, state.desc.empty() ? boss.desc : state.desc, state.size);
  killTips.SetActive(hp < 1);
  levelText.SetText(state.name.empty() ? LevelAndName(boss) : state.name);
  hpSlider.Set(static_cast<double>(hp), fullHp);
  const std::string hpOfFull =
      ToolManager::NumShow(hp) + "/" + ToolManager::NumShow(static_cast<int64_t>(fullHp));
  hpText.SetText(state.hpText.empty() ? hpOfFull : state.hpText);
}

// Shows a monster that waits with all its hit points. `headline` is its name with additions such as
// its realm. `hpFactor` is how many times as many hit points it has here as in the table.
void BossCard::Show(const Monster& monster, const std::string& headline, std::string desc,
                    float hpFactor) {
  ShowPictureAndDescription(monster.name, std::move(desc));
  killTips.SetActive(false);
  levelText.SetText(headline);
  hpSlider.Set(1);
  hpText.SetText(ToolManager::NumShow(std::llrint(monster.hp * hpFactor)));
}

void BossCard::SetHp(int64_t left, int64_t full) const {
  killTips.SetActive(left < 1);
  hpSlider.Set(static_cast<double>(left), static_cast<double>(full));
  hpText.SetText(ToolManager::NumShow(left) + "/" + ToolManager::NumShow(full));
}

void BossCard::Clear(const std::string& reason) {
  SetAllActive({&icon, &killTips, &hpSlider, &lair}, false);
  for (const Label* text : {&levelText, &note, &hpText, &proText}) text->SetText("");
  reasonText.SetText(reason);
  vacant.SetActive(true);
}
