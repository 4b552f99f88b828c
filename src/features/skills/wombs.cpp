#include "features/skills/wombs.h"

#include <algorithm>
#include <map>
#include <set>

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

WombStars::WombStars(const CharacterData& partner, size_t slot) {
  if (slot < partner.daotaiProExPs.size()) exp = partner.daotaiProExPs[slot];
  for (const auto [number, row] : Tables().shentaiStarExpDatas) {
    next = row->leijiExp;
    isTop = next <= exp;
    if (!isTop) break;
    star = number;
  }
}

std::string WombStars::Row() const {
  int most = 0;
  for (const auto [number, row] : Tables().shentaiStarExpDatas) most = std::max(most, number);
  std::string reached, left;
  for (int i = 0; i < most; ++i) (i < star ? reached : left) += "★";
  return TextManager::SetColor(reached, ColorMySelf::Orange) +
         TextManager::SetColor(left, ColorMySelf::Dark);
}

std::string WombStars::Text() const {
  return fmt::format("经验：{}/{}", exp, next);
}

const ShenTaiData* WombIn(const CharacterData& partner, size_t slot) {
  if (slot >= partner.daotaiShentongIds.size()) return nullptr;
  return Tables().shentaiDatas.Find(partner.daotaiShentongIds[slot]);
}

void ShowWombIcon(const Image& icon, const ShenTaiData* kind) {
  constexpr int colors[] = {1, 6, 2, 3, 5};
  if (!kind) return icon.SetPicture("slot");
  icon.SetItem(kind->name, kind->xibie > 0 && kind->xibie < 5 ? colors[kind->xibie] : 1);
}

std::string WombLevel(const CharacterData& partner) {
  const ShentongUpgradeData* level = Tables().shentongUpgradeData.Find(partner.daotaiLv);
  return fmt::format("{}（经验：{}/{}）", partner.daotaiLv, partner.daotaiExp,
                     level ? level->exp : 0);
}

Shared<CharacterData> PartnerFor(const std::any& param) {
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
  SetChosen(false);
}

void ItemShenTongDaoTai::SetChosen(bool isChosen) const {
  chosen.SetActive(isChosen);
}

void ShenTongBgInfo::onSetInfo(const CharacterData& partner) {
  int lit = std::numeric_limits<int>::max();  // the fewest stars of all five slots
  std::vector<size_t> places;
  for (size_t slot = 0; slot < Womb::slots; ++slot) {
    places.push_back(slot);
    const ShenTaiData* kind = WombIn(partner, slot);
    lit = std::min(lit, kind ? WombStars(partner, slot).star : 0);
  }
  slots.Fill(places, [&](ItemShenTongDaoTai& cell, size_t slot) { cell.onSetInfo(partner, slot); });

  std::string effects;
  for (const auto& [row, percent] : WombCombinations(partner))
    effects += fmt::format("{}（{}）{} +{}", effects.empty() ? "" : "\n", row->name, row->tips,
                           percent > 0 ? fmt::format("{:.7g}%", percent) : "");
  Text_JiHuoEffect.SetText(effects);

  const ShentaiShenTongJihuoData* ability = Tables().shentaiShenTongJihuoDatas.Find(lit);
  const ShentaiStarExpData* gains = Tables().shentaiStarExpDatas.Find(lit);
  const bool isLit = lit >= 1 && ability && gains;
  Text_ShenTongtitle.SetText(isLit ? ability->name : "未激活");
  Text_ShenTongTips.SetText(isLit ? ability->tips : "");
  const Ability* effect = isLit ? Tables().abilityData.Find(gains->abilityID01) : nullptr;
  Text_ShenTongDesc.SetText(
      isLit ? fmt::format("道侣属性成长率增加 {}%\n仙元力增加 {}\n仙元力提升 {}%\n{}\n",
                          gains->upRate / 100, gains->addxianyuan, gains->xianyuanli / 100,
                          effect ? effect->desc : "")
            : "");
}

void ShenTongBgInfo::Choose(int slot) const {
  for (size_t i = 0; i < slots.Count(); ++i) slots[i].SetChosen(int(i) == slot);
}
