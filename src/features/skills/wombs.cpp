/*
 * Works out how far a partner's wombs have grown and draws them in five slots with their joint
 * bonuses. Slot numbers index two parallel lists of the partner, one with the wombs' ids and one
 * with their experience. WombStars turns that experience into stars, and the panel reduces the
 * stars of the slots to their minimum, which selects the shared bonus. The other functions give
 * texts, icons and the partner to show.
 */
#include "features/skills/wombs.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "config/ability.h"
#include "config/shentong.h"
#include "core/TextManager.h"
#include "player/CharacterData.h"
#include "player/wombgains.h"
#include "rules/wombs.h"
#include "ui/grades.h"
#include "ui/screen.h"

namespace {

constexpr int topOnPage = 7;

}  // namespace

// The table says how much experience each number of stars takes, beginning with the fewest.
// This finds how many stars the ability (a womb, 神胎) in the partner's slot has reached.
WombStars::WombStars(const CharacterData& partner, size_t slot) {
  // A slot past the end of the list keeps 0 experience.
  if (slot < partner.daotaiProExPs.size()) exp = partner.daotaiProExPs[slot];
  for (const auto [number, row] : Tables().shentaiStarExpDatas) {
    next = row->leijiExp;
    // Leaves star at the last row reached and next at the first row not reached. If two rows took
    // 500 and 1100, 700 experience would stop at the second with the first row's stars and next =
    // 1100.
    if (exp < next) return;
    star = number;
  }
  // No row stopped the loop, so next still holds the last row's experience.
  isTop = true;
}

std::string WombStars::Row() const {
  int most = 0;
  // The highest number in the table sets the length of the row, so 3 stars of 5 give three orange
  // and two dark ones.
  for (const auto [number, row] : Tables().shentaiStarExpDatas) most = std::max(most, number);
  return TextManager::SetColor(TextManager::Stars(star), ColorMySelf::Orange) +
         TextManager::SetColor(TextManager::Stars(most - star), ColorMySelf::Dark);
}

std::string WombStars::Text() const {
  return fmt::format("经验：{}/{}", exp, next);
}

const ShenTaiData* WombIn(const CharacterData& partner, size_t slot) {
  // Callers treat null as an empty slot.
  if (slot >= partner.daotaiShentongIds.size()) return nullptr;
  return Tables().shentaiDatas.Find(partner.daotaiShentongIds[slot]);
}

void ShowWombIcon(const Image& icon, const ShenTaiData* kind) {
  constexpr int colors[] = {1, 6, 2, 3, 5};
  if (!kind) return icon.SetPicture("slot 灵魄");
  // The check keeps the index inside the array: xibie 4 gives color 5, while 0 or 5 falls back to
  // color 1.
  icon.SetItem(kind->name, kind->xibie > 0 && kind->xibie < 5 ? colors[kind->xibie] : 1);
}

std::string WombLevel(const CharacterData& partner) {
  const ShentongUpgradeData* level = Tables().shentongUpgradeData.Find(partner.daotaiLv);
  return fmt::format("{}（经验：{}/{}）", partner.daotaiLv, partner.daotaiExp,
                     level ? level->exp : 0);
}

Shared<CharacterData> PartnerFor(const std::any& param) {
  // The pointer form of any_cast gives null instead of throwing if param is empty or holds another
  // type.
  if (const auto* given = std::any_cast<Shared<CharacterData>>(&param); given && *given)
    return *given;
  for (const auto& [id, partner] : Player().characterData)
    if (!partner->IsMainCharacter() && partner->zhuanshengLv >= 1) return partner;
  return nullptr;
}

std::string GuijieNameOnPage(const CharacterData& partner) {
  const Rung& grade = Ladder(guijieNames).At(partner.daotaiGuijieLv);
  return TextManager::SetColor(grade.name,
                               grade.from == topOnPage ? ColorMySelf::Orange : grade.color);
}

std::string GuijieProgressOnPage(const CharacterData& partner) {
  return GuijieProgress(partner, topOnPage);
}

void ItemShenTongDaoTai::onSetInfo(const CharacterData& partner, size_t slot) {
  const ShenTaiData* kind = WombIn(partner, slot);
  ShowWombIcon(icon, kind);
  nameText.SetText(kind ? kind->name : "空");
  starText.SetText(kind ? fmt::format("{}星", WombStars(partner, slot).star) : "");
  // Filling a cell clears its mark, so a choice must be set again with Choose afterwards.
  SetChosen(false);
}

// Shows the partner's wombs (神胎), which are abilities in his slots, and what they bring together.
void ShenTongBgInfo::onSetInfo(const CharacterData& partner) {
  int fewestStars = std::numeric_limits<int>::max();
  // An empty slot counts as 0 stars, so a single one turns the shared bonus off. Stars of 3, 2, 4,
  // 2 and 5 give 2.
  for (size_t slot = 0; slot < Womb::slots; ++slot)
    fewestStars = std::min(fewestStars, WombIn(partner, slot) ? WombStars(partner, slot).star : 0);
  slots.Fill(std::views::iota(size_t{0}, Womb::slots),
             [&](ItemShenTongDaoTai& cell, size_t slot) { cell.onSetInfo(partner, slot); });
  ShowSharedBonus(fewestStars);
  std::vector<std::string> bonuses;
  for (const auto& [row, percent] : WombCombinations(partner))
    bonuses.push_back(fmt::format("（{}）{} +{}", row->name, row->tips,
                                  percent > 0 ? fmt::format("{:.7g}%", percent) : ""));
  Text_JiHuoEffect.SetText("{}", fmt::join(bonuses, "\n"));
}

// Shows the bonus that the partner gets when all his abilities have at least so many stars.
void ShenTongBgInfo::ShowSharedBonus(int stars) {
  const ShentaiShenTongJihuoData* bonus = Tables().shentaiShenTongJihuoDatas.Find(stars);
  const ShentaiStarExpData* gains = Tables().shentaiStarExpDatas.Find(stars);
  if (stars < 1 || !bonus || !gains) {
    Text_ShenTongtitle.SetText("未激活");
    Text_ShenTongTips.SetText("");
    return Text_ShenTongDesc.SetText("");
  }
  Text_ShenTongtitle.SetText(bonus->name);
  Text_ShenTongTips.SetText(bonus->tips);
  const Ability* effect = Tables().abilityData.Find(gains->abilityID01);
  // The rates are stored in hundredths of a percent, so an upRate of 300 is shown as 3%.
  Text_ShenTongDesc.SetText("道侣属性成长率增加 {}%\n仙元力增加 {}\n仙元力提升 {}%\n{}\n",
                            gains->upRate / 100, gains->addxianyuan, gains->xianyuanli / 100,
                            effect ? effect->desc : "");
}

void ShenTongBgInfo::Choose(int slot) const {
  for (size_t i = 0; i < slots.Count(); ++i) slots[i].SetChosen(int(i) == slot);
}
