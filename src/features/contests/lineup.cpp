/*
 * Lets the player pick heroes for a contest and sends his choice to the server, and draws small
 * portraits of a line-up elsewhere. Taps change `chosen`, and UpdateShow then redraws both lists
 * from it. The confirm button sends the heroes as an arena defence or a contest entry, depending
 * on the type given to Show.
 */
#include "features/contests/lineup.h"

#include "config/character.h"
#include "features/contests/ladder.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

void LeiTaiZhenRongPanel::Show(const std::vector<int>& array, ZhenRongCharUIType type) {
  chosen = {};
  // The rest stays 0 and means empty places: {5, 8} becomes {5, 8, 0}. Of a longer list, the first
  // three count.
  std::copy_n(array.begin(), std::min(array.size(), chosen.size()), chosen.begin());
  uiType = type;
  // Comes last, because UpdateShow reads the line-up set above.
  Show();
}

// Shows the line-up, and below it all heroes of the player. Those with a place in it are marked.
void LeiTaiZhenRongPanel::UpdateShow() {
  charterlist.clear();
  for (const auto& [id, character] : Player().characterData) charterlist.push_back(id);
  // OnHeroClick uses positions in this sorted list, so the cards must be filled in the same order.
  // Heroes without a table row sort as 0.
  std::ranges::stable_sort(charterlist, {}, [](int id) {
    const CharacterLocalInfo* row = Tables().characterLocalInfo.Find(id);
    return row ? row->index : 0;
  });
  list_ZhenRongItem.Fill(chosen, [this](HeroCard& card, int id) {
    if (!id) return card.Clear();
    card.Show(CardOf(id));
  });
  list_characterUI.Fill(charterlist, [this](HeroCard& card, int id) {
    HeroCard::Hero hero = CardOf(id);
    const auto found = std::ranges::find(chosen, id);
    // With {5, 0, 8}, hero 8 gets place 3.
    if (found != chosen.end()) hero.place = static_cast<int>(found - chosen.begin()) + 1;
    card.Show(hero);
  });
}

HeroCard::Hero LeiTaiZhenRongPanel::CardOf(int id) const {
  const auto character = Find(Player().characterData, id);
  // The level is 0 if the line-up names a hero whom the player doesn't have.
  return {.id = id, .level = character ? character->lv : 0};
}

void LeiTaiZhenRongPanel::OnSlotClick(int place) {
  // The other heroes keep their places, so a gap can remain.
  chosen.at(static_cast<size_t>(place)) = 0;
  UpdateShow();
}

// Adds a hero to the line-up if a place is free, or removes him from it.
void LeiTaiZhenRongPanel::OnHeroClick(int index) {
  const int id = charterlist.at(static_cast<size_t>(index));
  // Looking for the hero first prevents him from being added twice. From {5, 0, 8}, a tap on 8
  // gives {5, 0, 0} and a tap on 9 gives {5, 9, 8}. If all places are taken, a new hero changes
  // nothing.
  const auto own = std::ranges::find(chosen, id), free = std::ranges::find(chosen, 0);
  if (own != chosen.end())
    *own = 0;
  else if (free != chosen.end())
    *free = id;
  UpdateShow();
}

// Leaves out the gaps, so {5, 0, 8} is sent as {5, 8}.
std::vector<int32_t> LeiTaiZhenRongPanel::LineUp() const {
  std::vector<int32_t> heroes(chosen.begin(), chosen.end());
  std::erase(heroes, 0);
  return heroes;
}

void LeiTaiZhenRongPanel::OnSureBtnClick() {
  // The arena goes first because it has its own check, which also rejects an empty line-up.
  if (uiType == ZhenRongCharUIType::JingjiChang) return SendLogicModeJingJiChang();
  if (LineUp().empty()) return MessageManger::Show("请先选择出战道侣");
  if (uiType == ZhenRongCharUIType::LeiTaiSai)
    SureDialoguePanel::Show("阵容确认", "是否确认当前阵容，一旦确认，比赛开始前将不允许更改！",
                            {this, &LeiTaiZhenRongPanel::SendLogicMode});
}

void LeiTaiZhenRongPanel::SendLogicMode() {
  // A player who has already signed up changes his heroes instead of signing up again.
  const bool isIn = Player().LeiTaiApply == 1;
  Model().CTosLeiTaiSaiOP(isIn ? ContestOp::ChangeHeroes : ContestOp::SignUp, LineUp(), 0,
                          std::vector<int32_t>(5));
  Hide();
}

void LeiTaiZhenRongPanel::SendLogicModeJingJiChang() {
  const std::vector<int32_t> heroes = LineUp();
  // Returns before Hide, so the player can correct his choice.
  if (std::ranges::count(heroes, CharacterData::mainCharacter) == 0)
    return MessageManger::Show("必须上阵主角");
  Model().CTosArenaOP(LadderOp::SetDefence, LadderOfPlayer(), 0, heroes);
  Hide();
}

void LeiTaiPosIconItem::SetInfo(int hero, const std::string& himself) const {
  const CharacterLocalInfo& row = Tables().characterLocalInfo[hero];
  // The main character's picture depends on costume and sex, so the caller supplies it.
  const bool isHe = hero == CharacterData::mainCharacter;
  icon.SetPicture(fmt::format("head {} {}", row.quality, isHe ? himself : row.name));
}

void ShowHeroes(Rows<LeiTaiPosIconItem>& icons, const std::vector<int32_t>& heroes, int costume,
                int sex) {
  std::vector<int32_t> known = heroes;
  // Empty places have no table row to look up, so they get no icon.
  std::erase(known, 0);
  const std::string himself = PlayerInfoForSocket::GetSexIndexIconName(costume, sex);
  icons.Fill(known, [&](LeiTaiPosIconItem& icon, int hero) { icon.SetInfo(hero, himself); });
}
