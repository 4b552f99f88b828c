#pragma once

#include "config/worldmap.h"
#include "engine/Shared.h"
#include "features/map/npcoptions.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"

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

// Something that the player can say.
class MapPanelChosenItemUI final : public Component {
 public:
  struct Option {
    const npcDialogueData* data;
    size_t index;            // in it
    Shared<TaskItem> quest;  // that it leads to, if any
    ChosenType Type() const { return data->type.at(index); }
    int Param() const { return data->param.at(index); }
  };
  void SetInfo(const Option& option);
  void UpdateDesc(const GameServerMessage::BossInfo& boss);

 private:
  void OnSecond() override;
  int ShowReturn();  // the seconds until then

  Label desc{this, "Text"};
  std::string pattern;  // the text of the table
  int bossID = 0;
  int backAt = 0;  // when it is there again; 0 while it lives
};

// The people of a place and what they say. The player's quests come first.
class TownPanel : public Panel {
 public:
  void Show(int castleID);
  void UpdateShow() override;

  void SetNpcData(const CastleNpcData& npc);  // the player talks to him
  void CloseNpc(bool is_Chose);               // back to his first line, or he is left alone
  void UpdateShowChosen();                    // his first line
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
  void UpdateOptions();  // what they say of numbers that have changed
  void MarkChosen();
  void OnOptionClick(int index);
  void MakeRoom(SceneObject* map);
  // How far the player is with each of his quests.
  static std::vector<std::pair<int, int>> StepsOf(const CastleNpcData& npc);

  Label title{this, "title"};
  Label castleDesc{this, "castleDesc"};
  Rows<MapNpcPanelItemUI> npcs{this, "npcs", [this](int index) { SetNpcData(*people.at(index)); }};
  Group chosenPanel{this, "ChosenPanel"};
  Label descText{this, "ChosenPanel/Text"};
  Rows<MapPanelChosenItemUI> choices{this, "ChosenPanel/list", &TownPanel::OnOptionClick};

  int id = 0;  // of the place
  const CastleNpcData* npcData = nullptr;
  std::vector<const CastleNpcData*> people;
  std::vector<MapPanelChosenItemUI::Option> options;
  std::vector<std::pair<int, int>> shownSteps;  // as his first line showed them
};

class MapNpcPanel final : public OlderPanel<MapNpcPanel, TownPanel> {};

// The island beyond the sea.
class PengLaiPanel final : public OlderPanel<PengLaiPanel, TownPanel> {
 public:
  PengLaiPanel() { talk.isIsland = true; }
};

// The panel where that person stands, if it is there.
TownPanel* TownOf(const CastleNpcData& npc);
