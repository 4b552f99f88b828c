#pragma once

#include "config/worldmap.h"
#include "engine/Shared.h"
#include "features/map/npcoptions.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct TaskItem;

constexpr int penglai = 4601;  // the id of this island among the places on the world map

namespace GameServerMessage {
struct BossInfo;
}

// A person whom the player can talk to, with a picture and a name.
class MapNpcPanelItemUI final : public Component {
 public:
  void SetInfo(const CastleNpcData* npc);
  void SetChosen(bool isChosen);

 private:
  Image icon{this, "icon"};
  Label npcName{this, "name"};
  Image chosen{this, "chosen"};
};

// A reply that the player can choose in a conversation.
class MapPanelChosenItemUI final : public Component {
 public:
  struct Option {
    const npcDialogueData* data;
    size_t index;            // of the line in the lists of `data`
    Shared<TaskItem> quest;  // the quest that the line is about, or nullptr
    ChosenType Type() const { return data->type.at(index); }
    int Param() const { return data->param.at(index); }
  };
  void SetInfo(const Option& option);
  void UpdateDesc(const GameServerMessage::BossInfo& boss);

 private:
  void OnSecond() override;
  int ShowReturn();  // Shows when the boss returns, and returns the seconds until then.

  Label desc{this, "Text"};
  std::string pattern;  // the text from the tables, which can be a placeholder
  int bossID = 0;
  int bossReturnsAt = 0;  // or 0 while the boss is alive
};

// The panel of a place where the player can talk to people and get quests.
class TownPanel : public Panel {
 public:
  void Show(int castleID);
  void UpdateShow() override;

  void SetNpcData(const CastleNpcData& npc);  // Begins a conversation.
  bool IsTalkingTo(const CastleNpcData& npc) const { return npcData && npcData->id == npc.id; }
  // CloseNpc(true) ends the conversation. CloseNpc(false) returns to the person's first words.
  void CloseNpc(bool is_Chose);
  void UpdateShowChosen();  // Shows the person's first words.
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

  void Say(const npcDialogueData& data, std::vector<MapPanelChosenItemUI::Option> aboutQuests);
  void UpdateOptions();  // updates the numbers in the player's possible replies
  void OnOptionClick(int index);
  void HideIfPageOpened(const Ref<SceneObject>& below);
  // Returns the person's quests as pairs of task id and step, such as offered or done.
  static std::vector<std::pair<int, int>> StepsOf(const CastleNpcData& npc);

  Label title{this, "title"};
  Label castleDesc{this, "castleDesc"};
  Rows<MapNpcPanelItemUI> npcs{this, "npcs", [this](int index) { SetNpcData(*people.at(index)); }};
  Group chosenPanel{this, "ChosenPanel"};
  Label descText{this, "ChosenPanel/Text"};
  Rows<MapPanelChosenItemUI> choices{this, "ChosenPanel/list", &TownPanel::OnOptionClick};

  int id = 0;  // the id of the place on the map
  const CastleNpcData* npcData = nullptr;
  std::vector<const CastleNpcData*> people;
  std::vector<MapPanelChosenItemUI::Option> options;
  std::vector<std::pair<int, int>> shownSteps;  // what StepsOf returned when the conversation began
};

class MapNpcPanel final : public SinglePanel<MapNpcPanel, TownPanel> {};

// The panel where the player talks to the people on the island Penglai.
class PengLaiPanel final : public SinglePanel<PengLaiPanel, TownPanel> {
 public:
  PengLaiPanel() { talk.isIsland = true; }
};

// Returns the panel of the town where this person lives, or nullptr if it was never opened.
TownPanel* TownOf(const CastleNpcData& npc);
