/*
 * Fills a card from an owned character, a bare id or given values. All of these pass through
 * Show(const Hero&), which also removes the cover, the ready text and the chosen mark, so callers
 * must set those after it.
 */
#include "ui/HeroCard.h"

#include "config/character.h"
#include "core/TextManager.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

void HeroCard::Show(const CharacterData& character) {
  Show(Hero{.id = character.id,
            .level = character.lv,
            .reborn = character.zhuanshengLv,
            .rank = character.jinhuaLv,
            .place = character.pos});
}

void HeroCard::ShowHero(int id) {
  if (const auto owned = Find(Player().characterData, id)) return Show(*owned);
  // All values except the id stay 0, so the card shows no level, growth or place. The dark name
  // and the cover must follow this call, which would overwrite them.
  Show(Hero{.id = id});
  nameText.SetText(TextManager::SetColor(Tables().characterLocalInfo[id].name, ColorMySelf::Dark));
  SetCover("未激活");
}

// Shows the hero's portrait, name, level and growth.
void HeroCard::Show(const Hero& hero) {
  const CharacterLocalInfo& row = Tables().characterLocalInfo[hero.id];
  const bool isPlayer = hero.id == CharacterData::mainCharacter;
  const std::string name = isPlayer ? PlainText(Player().playerName) : row.name;
  photo.SetPicture(
      fmt::format("head {} {}", row.quality, isPlayer ? Player().GetPlayerIconName() : row.name));
  nameText.SetText(TextManager::SetQualityColor(name, row.quality));
  lvText.SetText(hero.level > 0 ? fmt::format("{}级", hero.level) : "");
  // A value of 0 leaves its part out: 2 and 3 give 2转3阶, but 0 and 3 give only 3阶.
  growthText.SetText((hero.reborn > 0 ? fmt::format("{}转", hero.reborn) : "") +
                     (hero.rank > 0 ? fmt::format("{}阶", hero.rank) : ""));
  for (const Label* text : {&lvText, &growthText}) text->SetActive(!text->GetText().empty());
  equipedTips.SetActive(hero.place > 0);
  // The card may have shown another hero before, with a cover or as the chosen one.
  SetCover("");
  SetChosen(false);
}

void HeroCard::Clear() {
  photo.SetPicture("slot hero");
  for (const Label* text : {&nameText, &lvText, &growthText}) text->SetText("");
  SetAllActive({&lvText, &growthText, &equipedTips}, false);
  SetCover("");
  SetChosen(false);
}

// Also hides the ready text, so that it never appears together with a cover. SetReady therefore
// has to show its own text after this call.
void HeroCard::SetCover(const std::string& text) const {
  activeBg.SetActive(!text.empty());
  activeText.SetText(text);
  readyText.SetActive(false);
}

void HeroCard::SetReady(const std::string& text) const {
  SetCover("");
  readyText.SetText(text);
  readyText.SetActive(true);
}
