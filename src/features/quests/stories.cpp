#include "config/story.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/quests/DialogUI.h"
#include "features/quests/quests.h"
#include "player/CharacterData.h"
#include "ui/Rows.h"
#include "ui/screen.h"

namespace {

bool IsGrownFor(const DramaData& chapter) {
  return Player().character01 && Player().character01->lv >= chapter.conditions;
}

// A row for a person with stories. A mark says that the player can read his next chapter.
class NpcDramaBtn final : public Component {
 public:
  void SetNpcDramaID(const NpcDramaData* npc) {
    const bool isPlayer = npc->npcid == CharacterData::mainCharacter;
    icon.SetPicture("head " + (isPlayer ? Player().GetPlayerIconName() : npc->name));
    const DramaData* next = Tables().dramaData.Find(DialogUI::NextChapter());
    const bool isAboutHim = next && std::ranges::count(npc->dramaIDs, next->dramaID) > 0;
    tips.SetActive(isAboutHim && IsGrownFor(*next));
    const bool isWritten = npc->dramaIDs.at(0) != 0;  // the table has a 0 until there are chapters
    npcname.SetText(npc->name + (isWritten ? fmt::format("（共{}话）", npc->dramaIDs.size())
                                           : "（作者努力撰写中）"));
  }

 private:
  Image icon{this, "icon"};
  Label npcname{this, "Text"};
  Image tips{this, "tips"};
};

// The button for a chapter of a story. It says why the player can't read the chapter yet.
class DramaBtn final : public Component {
 public:
  void SetDramaID(int id) {
    const DramaData& row = Tables().dramaData[id];
    dramaname.SetText("     " + row.name);
    conditionsText.SetText(Condition(row));
  }

 private:
  // Returns whether the player can read this chapter, or an empty text if he has read it.
  static std::string Condition(const DramaData& row) {
    if (!IsGrownFor(row))
      return TextManager::SetRedColor(fmt::format("（等级达到 {} 级开放）", row.conditions));
    if (row.dramaID == DialogUI::NextChapter())
      return TextManager::SetColor("（可阅读，尚未阅读）", ColorMySelf::Green);
    if (row.dramaID > DialogUI::NextChapter())
      return TextManager::SetRedColor("（需先阅读前面章节后方可查阅）");
    return "";
  }

  Label dramaname{this, "Text"};
  Label conditionsText{this, "Text/conditionsText"};
};

class DramaListPanel final : public SinglePanel<DramaListPanel> {
 public:
  void Show() override {
    dramaIds.clear();
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnNpcTap(int index);
  void OnChapterTap(int index);
  void OnCloseBtnClick();

  std::vector<const NpcDramaData*> tellers;
  std::vector<int32_t> dramaIds;  // the chapters of the chosen person; empty if none is chosen

  Group npcView{this, "npcList"};
  Rows<NpcDramaBtn> npcs{this, "npcList", &DramaListPanel::OnNpcTap};
  Group dramaView{this, "dramaList"};
  Rows<DramaBtn> dramas{this, "dramaList", &DramaListPanel::OnChapterTap};
  Button closeBtn{this, "closeBtn", &DramaListPanel::OnCloseBtnClick};
};

void DramaListPanel::OnCreate() {
  for (const auto [id, npc] : Tables().npcDramaData) tellers.push_back(npc);
  UpdateOn({GameServerMessage::VQPROPTYPE_DRAMAID, PlayerChange::Level});
}

// Lists the chapters of the chosen person (dramaIds), or the persons if none is chosen.
void DramaListPanel::UpdateShow() {
  npcView.SetActive(dramaIds.empty());
  dramaView.SetActive(!dramaIds.empty());
  if (dramaIds.empty())
    npcs.Fill(tellers, &NpcDramaBtn::SetNpcDramaID);
  else
    dramas.Fill(dramaIds, &DramaBtn::SetDramaID);
}

void DramaListPanel::OnNpcTap(int index) {
  const std::vector<int32_t>& chapters = tellers.at(index)->dramaIDs;
  if (chapters.at(0) == 0) return MessageManger::Show("剧情正在撰写中！");
  dramaIds = chapters;
  UpdateShow();
  dramaView.ScrollToTop();
}

void DramaListPanel::OnChapterTap(int index) {
  const DramaData& row = Tables().dramaData[dramaIds.at(index)];
  if (row.talkIDs.at(0) == 0) return MessageManger::Show("剧情正在撰写中！");
  if (!IsGrownFor(row)) return MessageManger::Show("等级不足，无法查看！");
  if (row.dramaID > DialogUI::NextChapter()) return MessageManger::Show("请先阅读前面的回合！");
  DialogUI::Instance().ShowDialog(row);
}

// Returns from the chapters to the list of persons, and from there to the market.
void DramaListPanel::OnCloseBtnClick() {
  if (!dramaIds.empty()) {
    dramaIds.clear();
    return UpdateShow();
  }
  Hide();
  MainTitlePanel::ChangeTitleName("修真坊市");
  MyLauncher::Show("ShopPanel");
}

}  // namespace

void RegisterStories() {
  MyLauncher::Add<DialogUI>("DialogPanel", "剧情");
  MyLauncher::Add<DramaListPanel>("DramaListPanel", "剧情");
}
