/*
 * Matches the present skills against the wished ones, then either calls the roll at once or hands
 * it to a confirmation dialog.
 */
#include "features/benches/SkillWish.h"

#include <algorithm>

#include "config/skill.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

void AskBeforeRoll(const SkillWish& wish, const std::vector<int>& present, const std::string& all,
                   const std::string& one, const Callback<>& roll) {
  const auto isThere = [&](const auto& entry) {
    return std::ranges::find(present, entry.second) != present.end();
  };
  const auto& skills = wish.list_SkillID;
  const bool needsAll = wish.shaiXuanMode.Mode == ShaiXuanMode::NToAll;
  if (needsAll && std::ranges::all_of(skills, isThere))
    return SureDialoguePanel::Show("确认", all, roll);
  const auto found = std::ranges::find_if(skills, isThere);
  // With 5 and 8 wished but only 5 present, NToAll rolls unasked, while another mode asks about 5.
  if (needsAll || found == skills.end()) return roll();
  const PassiveSkillData* row = Tables().passiveSkillData.Find(found->second);
  // The pattern arrives at run time, so fmt can't check it during compilation.
  SureDialoguePanel::Show("确认", fmt::format(fmt::runtime(one), row ? row->name : ""), roll);
}
