#include "features/treasures/FaBaoSkillSetPanel.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/skill.h"
#include "ui/SureDialoguePanel.h"

std::string WantedResults::NameOf(int id) const {
  if (type != SaiXuanType::Skill) return Tables().passiveSkillData[id].name;
  return Tables().skillData[id].name;
}

// Draws new skills (`roll`), which replace the present ones. The player must confirm this if he has
// one of the skills that he wants (list_SkillID), or in the mode NToAll if he has all of them.
void WantedResults::Check(const std::set<int>& present, const Questions& texts,
                          Callback<> roll) const {
  std::vector<int> found;  // the wanted skills that he has
  for (const auto& [index, skill] : list_SkillID)
    if (present.contains(skill)) found.push_back(skill);
  if (shaiXuanMode.Mode == ShaiXuanMode::NToAll) {
    if (found.size() < list_SkillID.size()) return roll();
    return SureDialoguePanel::Show("确认", texts.all, std::move(roll));
  }
  if (found.empty()) return roll();
  const std::string question = fmt::format(fmt::runtime(texts.one), NameOf(found.front()));
  SureDialoguePanel::Show("确认", question, std::move(roll));
}

// Lets the player choose which skills of these pools he wants to keep. `filter` gets his choice.
void FaBaoSkillSetPanel::Show(const Shared<WantedResults>& filter, const std::string& caption,
                              const std::vector<int>& pools,
                              Callback<const std::string&> callBack) {
  wanted = filter;
  onClose = std::move(callBack);
  struct Candidate {
    int index, id;  // `wanted` refers to the skills by this index
  };
  std::vector<Candidate> candidates;
  for (const int pool : pools)
    for (const int id : Tables().proPoolData[pool].skillIDs)
      if (std::ranges::count(candidates, id, &Candidate::id) == 0)  // several pools can contain it
        candidates.push_back({int(candidates.size()), id});
  title.SetText(caption);
  modes.Choose(int(wanted->shaiXuanMode.Mode));
  TextGuijieCount.SetText("");
  // Only for aptitudes (ShenTong), the player can also type how many of them he wants at least.
  guijieCountGo.SetActive(wanted->type == SaiXuanType::ShenTong);
  list_Item.Fill(candidates, [this](SkillSaiXuanItem& item, const Candidate& candidate) {
    item.SetInfo(wanted->NameOf(candidate.id), wanted->list_SkillID.contains(candidate.index),
                 {this, [=, this](bool isOn) { OnToggle(candidate.index, candidate.id, isOn); }});
  });
  SinglePanel::Show();
}

void FaBaoSkillSetPanel::OnToggle(int index, int id, bool isOn) {
  if (isOn)
    wanted->list_SkillID[index] = id;
  else
    wanted->list_SkillID.erase(index);
}

void FaBaoSkillSetPanel::Hide() {
  const Callback<const std::string&> tell = std::move(onClose);
  onClose = {};
  tell(TextGuijieCount.GetText());
  SinglePanel::Hide();
}
