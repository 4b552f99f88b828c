#pragma once

#include "config/worldmap.h"
#include "engine/Shared.h"
#include "features/map/npcoptions.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct TaskItem;

namespace GameServerMessage {
struct BossInfo;
}

// Somebody who stands in a place.
class MapNpcPanelItemUI final : public Component {
 public:
  void SetInfo(const CastleNpcData* npc);
  void SetChosen(bool isChosen);

 private:
  Image icon{this, "icon"};
  Label npcName{this, "name"};
  Image chosen{this, "chosen"};
};

// An option of the player in a talk.
class MapPanelChosenItemUI final : public Component {
 public:
  struct Option {
    const npcDialogueData* data;
    size_t index;            // of the option in that row
    Shared<TaskItem> quest;  // the quest that it leads to, if any
    ChosenType Type() const { return data->type.at(index); }
    int Param() const { return data->param.at(index); }
  };
  void SetInfo(const Option& option);
  void UpdateDesc(const GameServerMessage::BossInfo& boss);

 private:
  void OnSecond() override;
  int ShowReturn();  // returns the seconds left

  Label desc{this, "Text"};
  std::string pattern;  // the text of the table, perhaps with a placeholder
  int bossID = 0;
  int backAt = 0;  // when the boss returns; 0 while it is alive
};

// The people of a place and what they say. The player's quests come first.
class TownPanel : public Panel {
 public:
  void Show(int castleID);
  void UpdateShow() override;

  void SetNpcData(const CastleNpcData& npc);  // begins the talk with a person
  // Returns to the person's first line, or ends the talk when is_Chose is set.
  void CloseNpc(bool is_Chose);
  void UpdateShowChosen();  // shows the person's first line
  void UpdateShowOneBtn(const npcDialogueData& data);
  void UpdateDesc(const GameServerMessage::BossInfo& boss) const;

 protected:
  void OnCreate() override;

  NpcTalk talk{.say = [this](const npcDialogueData& data) { UpdateShowOneBtn(data); },
               .back = [this] { CloseNpc(false); },
               .close = [this] { CloseNpc(true); },
               .leave = [this] { Hide(); }};

 private:
  using Panel::Show;

  void Say(const npcDialogueData& data, std::vector<MapPanelChosenItemUI::Option> said);
  void UpdateOptions();  // redraws the options, whose numbers may have changed
  void MarkChosen();
  void OnOptionClick(int index);
  void MakeRoom(SceneObject* map);
  // Returns the steps of the player's quests with that person, as pairs of task and step.
  static std::vector<std::pair<int, int>> StepsOf(const CastleNpcData& npc);

  Label title{this, "title"};
  Label castleDesc{this, "castleDesc"};
  Rows<MapNpcPanelItemUI> npcs{this, "npcs", [this](int index) { SetNpcData(*people.at(index)); }};
  Group chosenPanel{this, "ChosenPanel"};
  Label descText{this, "ChosenPanel/Text"};
  Rows<MapPanelChosenItemUI> choices{this, "ChosenPanel/list", &TownPanel::OnOptionClick};

  int id = 0;  // of the place on the map
  const CastleNpcData* npcData = nullptr;
  std::vector<const CastleNpcData*> people;
  std::vector<MapPanelChosenItemUI::Option> options;
  std::vector<std::pair<int, int>> shownSteps;  // the quests' steps when the first line was shown
};

class MapNpcPanel final : public SinglePanel<MapNpcPanel, TownPanel> {};

// The island beyond the sea.
class PengLaiPanel final : public SinglePanel<PengLaiPanel, TownPanel> {
 public:
  PengLaiPanel() { talk.isIsland = true; }
};

// Returns the panel of the place where that person stands, or nullptr before it was first opened.
TownPanel* TownOf(const CastleNpcData& npc);
