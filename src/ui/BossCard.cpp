#include "ui/BossCard.h"

#include <cmath>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "core/ToolManager.h"
#include "player/terms.h"
#include "ui/SetAllActive.h"

namespace {

constexpr float lowerMargin = 12;

// Makes an object as wide as its card, except for a margin at each side.
void FillWidth(SceneObject& object, float left, float right) {
  object.Arrange([=](Placement& place) {
    place.size.x = -left - right;
    place.position.x = (left - right) / 2;
  });
}

void SetHeight(SceneObject& object, float height) {
  object.Arrange([=](Placement& place) { place.size.y = height; });
}

// Moves an object up or down within its card, so that its upper edge is this far below the card's.
void SetTop(SceneObject& object, float top) {
  object.Arrange([=](Placement& place) { place.position.y = -top; });
}

// Makes an object as high as its card, except for what is above and below it.
void FillBetween(SceneObject& object, float above, float below = lowerMargin) {
  object.Arrange([=](Placement& place) {
    place.size.y = -above - below;
    place.position.y = (below - above) / 2;
  });
}

}  // namespace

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

// Shows a monster and his land. They are in the shade when he is dead. `name` is the one in the
// monster's or boss's table, and `size` the scale.
void BossCard::ShowPicture(const std::string& name, float size, bool isDead) const {
  const std::string style = isDead ? "shaded-" : "";
  face.SetPicture(fmt::format("{}boss-portrait {:.0f} {}", style, 100 * size, name));
  body.SetPicture(style + "foe " + name);
  lair.SetPicture(style + "boss-lair " + name);
  body.Object().SetScale(size);
}

void BossCard::ShowDescription(std::string description) {
  reasonText.SetActive(false);
  if (proText.GetText() != description) words.ScrollToTop();
  proText.SetText(std::move(description));
  hpSlider.SetActive(true);
  SetNote("");
}

void BossCard::SetNote(std::string text) {
  note.SetText(std::move(text));
  Arrange();
}

// Shows the monster on the right. Beside him are his name, his description and below it his hit
// points. They are above a description that is so long that it has to be scrolled. If a high card
// has enough room below the texts, his whole body stands there instead.
void BossCard::Arrange() {
  constexpr float left = 28, belowName = 58, gap = 8, leastBody = 260;
  constexpr float hpHeight = 50;      // of the bar and the number below it
  constexpr float partOfHead = 0.5f;  // of the card's width
  const Vec2 card = Object().Size();
  arrangedFor = card;
  const auto textsEnd = [&](const Label& text, float top, float right) {
    const float height = text.PreferredHeight(card.x - left - right);
    return top + (text.GetText().empty() ? 0 : height + gap);
  };
  const float belowHp = belowName + hpHeight;
  const float besideHands = 0.58f * card.x;
  const float bodyTop = textsEnd(proText, textsEnd(note, belowHp, left), left);
  const bool showsBody = card.y - bodyTop >= leastBody;
  const float right = showsBody ? left : partOfHead * card.x;
  const std::initializer_list<const Widget*> texts{&headline, &hpSlider, &hpText, &note, &words};
  for (const Widget* text : texts) FillWidth(text->Object(), left, right);
  // The bar with the hit points ends earlier, before his hands. It has ornaments at both ends.
  constexpr float ornament = 12;
  const float besideBar = showsBody ? left : besideHands;
  FillWidth(hpSlider.Object(), left + ornament, besideBar + ornament);
  FillWidth(hpText.Object(), left, besideBar);

  // If the description doesn't fit above the bar and its number, the number stands on the bar.
  const float leastWords = textsEnd(proText, textsEnd(note, belowName, right), right);
  const bool isLow = !showsBody && leastWords > card.y - hpHeight - lowerMargin;
  const float hpRoom = isLow ? 22 : hpHeight;
  if (isLow) FillWidth(hpText.Object(), left, besideHands + 3 * gap);  // before the ornament
  const float lowestHp = card.y - hpRoom - lowerMargin;
  const bool isScrolled = !showsBody && leastWords > lowestHp;
  const bool isHpAbove = showsBody || isScrolled;
  const float hpTop = isHpAbove ? belowName : std::min(leastWords + 2 * gap, lowestHp);
  SetTop(hpSlider.Object(), hpTop);
  SetTop(hpText.Object(), hpTop + (isLow ? -3 : 22));
  const float noteTop = isScrolled  ? belowName + hpRoom + gap
                        : showsBody ? belowHp
                        : isLow     ? belowName - 6
                                    : belowName;
  const float noteEnd = textsEnd(note, noteTop, right);
  SetTop(note.Object(), noteTop);
  SetHeight(note.Object(), noteEnd - noteTop);
  FillBetween(words.Object(), noteEnd, isHpAbove ? lowerMargin : card.y - hpTop + gap);
  FillBetween(body.Object(), bodyTop);
  face.SetActive(!showsBody);
  SetAllActive({&body, &lair}, showsBody);
}

// Arranges the card again when it gets another size. As long as it is on a hidden tab, it has none.
void BossCard::OnFrame(float) {
  if (arrangedFor && *arrangedFor != Object().Size()) Arrange();
}

// Shows a boss from the table. What `state` contains takes the place of the table's values.
void BossCard::Show(const BossData& boss, const BossState& state) {
  const Monster* monster = MonsterOf(boss);
  const double fullHp = monster ? static_cast<double>(monster->hp) * state.hpFactor : 0;
  const int64_t hp = state.hp.value_or(static_cast<int64_t>(fullHp));
  const bool isDead = hp < 1;
  ShowPicture(boss.name, state.size, isDead);
  ShowDescription(state.desc.empty() ? boss.desc : state.desc);
  killTips.SetActive(isDead);
  lock.SetActive(!state.isInReach && !isDead);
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
  ShowPicture(monster.name, /*size=*/1, /*isDead=*/false);
  ShowDescription(std::move(desc));
  SetAllActive({&killTips, &lock}, false);
  levelText.SetText(headline);
  hpSlider.Set(1);
  hpText.SetText(ToolManager::NumShow(std::llrint(monster.hp * hpFactor)));
}

void BossCard::SetHp(int64_t left, int64_t full) const {
  killTips.SetActive(left < 1);
  hpSlider.Set(static_cast<double>(left), static_cast<double>(full));
  hpText.SetText(ToolManager::NumShow(left) + "/" + ToolManager::NumShow(full));
}

void BossCard::Clear(const std::string& reason, const std::string& awaited) {
  SetAllActive({&face, &body, &killTips, &lock, &hpSlider}, false);
  for (const Label* text : {&levelText, &note, &hpText, &proText}) text->SetText("");
  lair.SetPicture("empty-lair " + awaited);
  reasonText.SetText(reason);
  SetAllActive({&lair, &reasonText}, true);
  arrangedFor.reset();
}
