#include "features/treasures/FaBaoSkillSetPanel.h"

#include <algorithm>

#include "config/equipmentrows.h"
#include "config/skill.h"
#include "ui/SureDialoguePanel.h"

std::string WantedResults::NameOf(int id) const {
  if (type != SaiXuanType::Skill) return Tables().passiveSkillData[id].name;
  return Tables().skillData[id].name;
}

// Before the player draws new skills, asks him whether to give up wanted ones that he has now: any
// of them or, in the mode NToAll, only all of them together. `roll` draws the new ones.
void WantedResults::Check(const std::set<int>& present, const Questions& texts,
                          Callback<> roll) const {
  const auto isThere = [&](const auto& entry) { return present.contains(entry.second); };
  if (shaiXuanMode.Mode == ShaiXuanMode::NToAll) {
    if (!std::ranges::all_of(list_SkillID, isThere)) return roll();
    return SureDialoguePanel::Show("确认", texts.all, std::move(roll));
  }
  const auto found = std::ranges::find_if(list_SkillID, isThere);
  if (found == list_SkillID.end()) return roll();
  const std::string question = fmt::format(fmt::runtime(texts.one), NameOf(found->second));
  SureDialoguePanel::Show("确认", question, std::move(roll));
}

void SkillSaiXuanItem::SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle) {
  _toggle.SetText(name);
  _toggle.Set(isWanted);
  call = std::move(onToggle);
}

// Lets the player choose which skills of these pools he wants to keep. The choice is saved in
// `filter`.
void FaBaoSkillSetPanel::Show(const Shared<WantedResults>& filter, const std::string& tile,
                              const std::vector<int>& pools,
                              Callback<const std::string&> callBack) {
  wanted = filter;
  onClose = std::move(callBack);
  // Several pools can contain the same skill. `wanted` refers to the skills by their index here.
  std::vector<std::pair<int, int>> candidates;  // pairs of an index and an id
  for (const int pool : pools)
    for (const int id : Tables().proPoolData[pool].skillIDs)
      if (std::ranges::count(candidates, id, &std::pair<int, int>::second) == 0)
        candidates.emplace_back(int(candidates.size()), id);

  title.SetText(tile);
  modes.Choose(int(wanted->shaiXuanMode.Mode));
  TextGuijieCount.SetText("");
  // Only for aptitudes (ShenTong), the player can also type how many of them he wants at least.
  guijieCountGo.SetActive(wanted->type == SaiXuanType::ShenTong);
  list_Item.Fill(candidates, [this](SkillSaiXuanItem& item, const auto& candidate) {
    const auto [index, id] = candidate;
    item.SetInfo(wanted->NameOf(id), wanted->list_SkillID.contains(index),
                 {this, [this, index = index, id = id](bool isOn) { OnToggle(index, id, isOn); }});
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
