#include "features/map/TownPanel.h"

#include "config/boss.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Texts of conversations contain %s where the person says the player's name.
std::string WithName(std::string text) {
  const std::string& name = Player().playerName;
  for (size_t at = text.find("%s"); at != text.npos; at = text.find("%s", at + name.size()))
    text.replace(at, 2, name);
  return text;
}

// Returns what the person says about the quest in its present state, or nullptr for nothing.
const npcDialogueData* IntaskDialogue(const TaskItem& quest) {
  const Task& task = *quest.task;
  switch (quest.step) {
    case VQTASKSTATUS_UNACTIVE:
      return Tables().npcDialogueData.Find(task.recDiaLog);
    case VQTASKSTATUS_ACTIVE:
      return Tables().npcDialogueData.Find(task.diaLogID01 < 1 ? task.diaLogID02 : task.diaLogID01);
    case VQTASKSTATUS_FINISH:
      return Tables().npcDialogueData.Find(task.diaLogID02);
    default:
      return nullptr;
  }
}

// Some quests are only offered to players who have certain items.
bool HasItemsFor(const Task& task) {
  constexpr int forItems = 1;
  if (task.recDition != forItems) return true;
  if (task.recParams.size() != 2) return false;
  const int item = task.recParams[0], count = task.recParams[1];
  return item >= 1 && count >= 1 && Player().ComputeInventoryNum(item) >= count;
}

// Returns whether the player can talk to this person about the quest. The person who gives a quest
// has nothing to say while it is in progress, if it must be finished with somebody else.
bool IsOffered(const TaskItem& quest, int npc) {
  const Task& task = *quest.task;
  const bool hasBegun = quest.step > VQTASKSTATUS_UNACTIVE;
  const bool isOnlyGiver = npc == task.recNpcID && npc != task.npcID && task.diaLogID01 < 1;
  if (hasBegun && isOnlyGiver) return false;
  return Player().CheckFinishTask(task.lastTaskID) && HasItemsFor(task);
}

std::vector<Shared<TaskItem>> QuestsOf(const CastleNpcData& npc) {
  std::vector<Shared<TaskItem>> quests;
  const auto chains = Player().NpcTaskItemDic.find(npc.id);
  if (chains != Player().NpcTaskItemDic.end())
    for (const auto& [chain, quest] : chains->second) quests.push_back(quest);
  return quests;
}

std::string LabelOf(const Task& task) {
  const bool hasPart = !task.subName.empty() && task.subName != "0";
  return TextManager::SetQualityColor((hasPart ? task.subName : "") + task.name, task.quality);
}

// Returns the options with which the player can talk to this person about quests. `type` lists his
// possible replies. If there are none, there is nothing to talk about.
std::vector<MapPanelChosenItemUI::Option> OptionsAboutQuests(const CastleNpcData& npc) {
  std::vector<MapPanelChosenItemUI::Option> options;
  for (const auto& quest : QuestsOf(npc)) {
    const npcDialogueData* line = IntaskDialogue(*quest);
    const bool hasReply = line && !line->type.empty();
    if (hasReply && IsOffered(*quest, npc.id))
      options.push_back({.data = line, .index = 0, .quest = quest});
  }
  return options;
}

// Returns the text of an option. Trades for cultivation points also say how many are left today.
std::string LabelOf(const MapPanelChosenItemUI::Option& option) {
  if (option.quest) return LabelOf(*option.quest->task);
  const std::string text = WithName(option.data->text.at(option.index));
  if (option.Type() != ChosenType::ConsiseXiuWei) return text;
  constexpr const char* withTimes = "{}(今日剩余{}次)";
  const int given = option.Param();
  if (given == TradeFor::Experience) return fmt::format(withTimes, text, Player().ExpTradeXiuwe);
  if (given == TradeFor::Coins) return fmt::format(withTimes, text, Player().CoinTradeXiuwe);
  return text;
}

// In a conversation, some choices open another page. When the player closes that page, WayBack
// reopens the conversation, if the page below it is still open.
class WayBack final : public Component {
 public:
  void WhenClosed(SceneObject* opened, SceneObject* below, std::function<void()> talkOn) {
    page = opened;
    map = below;
    back = std::move(talkOn);
  }

 private:
  void OnFrameEnd() override {
    if (!back || (page && page->IsActive())) return;
    const auto talkOn = std::exchange(back, {});
    if (map && PagesAbove::Top() == map.Get()) talkOn();
  }

  Ref<SceneObject> page, map;
  std::function<void()> back;
};

TownPanel& PanelFor(bool isIsland) {
  if (isIsland) return PengLaiPanel::Instance();
  return MapNpcPanel::Instance();
}

}  // namespace

void MapNpcPanelItemUI::SetInfo(const CastleNpcData* npc) {
  icon.SetPicture("head " + npc->name);
  npcName.SetText(npc->name);
  SetChosen(false);
}

void MapNpcPanelItemUI::SetChosen(bool isChosen) {
  chosen.SetActive(isChosen);
  icon.Object().SetScale(isChosen ? 1.1f : 1);
}

// Shows one of the things that the player can say in a conversation.
void MapPanelChosenItemUI::SetInfo(const Option& option) {
  bossReturnsAt = 0;
  pattern = LabelOf(option);
  // A text such as #Boss stands for data about a boss. Until the server sends it, dots are shown.
  const bool isAwaited = pattern.starts_with("#");
  desc.SetText(isAwaited ? "……" : pattern);
}

// Shows data about the boss if the option's text is a placeholder: for #Boss its health and its
// immortal essence, for #XY only its essence, and for #CD the time until it comes back.
void MapPanelChosenItemUI::UpdateDesc(const BossInfo& boss) {
  const BossData* row = Tables().bossData.Find(boss.bossID);
  if (!row) return;
  const auto has = [this](const char* placeholder) {
    return pattern.find(placeholder) != std::string::npos;
  };
  const std::string health = "气血" + ToolManager::NumShow(boss.leftHP);
  const std::string essence = fmt::format("仙元力{}", boss.leftXp);
  if (has("#Boss")) {
    std::string text = row->name + "，" + TextManager::SetColor(health, ColorMySelf::Battle_Red);
    if (boss.leftXp >= 1) text += "，" + TextManager::SetColor(essence, ColorMySelf::Battle_Green);
    desc.SetText(text);
  } else if (has("#XY")) {
    desc.SetText(essence);
  } else if (has("#CD")) {
    bossID = boss.bossID;
    bossReturnsAt = boss.deadTime > 0 ? boss.deadTime + row->missSecond : 0;
    ShowReturn();
  }
}

// Counts down the seconds until a dead boss comes back, and then requests its new state.
void MapPanelChosenItemUI::OnSecond() {
  if (bossReturnsAt != 0 && ShowReturn() < 1)
    Model().CTosUpdateYeWaiBossInfo(BossesFor::People, {bossID});
}

int MapPanelChosenItemUI::ShowReturn() {
  const int left = bossReturnsAt - Main::_instance->GetCurrentTime();
  desc.SetText(left < 1 ? TextManager::SetColor("已刷新", ColorMySelf::Green)
                        : TextManager::SetRedColor(fmt::format("{}秒后重生", left)));
  return left;
}

void TownPanel::OnCreate() {
  UpdateOn({PlayerChange::Tasks, PropCouple::ExpTradeXiuwe, PropCouple::CoinTradeXiuwe});
}

// Shows the people of a town, and begins a conversation with the first one.
void TownPanel::Show(int castleID) {
  id = castleID;
  npcData = nullptr;
  people.clear();
  for (const int npc : Tables().castleData[id].intParam)
    if (npc > 0) people.push_back(&Tables().castleNpcData[npc]);
  npcs.Fill(people, &MapNpcPanelItemUI::SetInfo);
  Panel::Show();
  if (!people.empty()) SetNpcData(*people.front());
}

// If the state of a quest has changed, the conversation begins anew.
void TownPanel::UpdateShow() {
  const CastleData* row = Tables().castleData.Find(id);
  title.SetText(row ? row->name : "");
  castleDesc.SetText(row ? row->desc : "");
  if (!npcData || StepsOf(*npcData) != shownSteps) return UpdateShowChosen();
  UpdateOptions();
}

std::vector<std::pair<int, int>> TownPanel::StepsOf(const CastleNpcData& npc) {
  std::vector<std::pair<int, int>> steps;
  for (const auto& quest : QuestsOf(npc)) steps.emplace_back(quest->taskId, quest->step);
  return steps;
}

void TownPanel::SetNpcData(const CastleNpcData& npc) {
  npcData = &npc;
  talk.npcId = npc.id;
  UpdateShowChosen();
}

void TownPanel::CloseNpc(bool is_Chose) {
  if (is_Chose) npcData = nullptr;
  UpdateShowChosen();
}

// Begins the conversation with the chosen person.
void TownPanel::UpdateShowChosen() {
  for (size_t i = 0; i < people.size() && i < npcs.Count(); ++i)
    npcs[i].SetChosen(people[i] == npcData);
  const npcDialogueData* first =
      npcData ? Tables().npcDialogueData.Find(npcData->startID) : nullptr;
  chosenPanel.SetActive(first);
  if (!first) return;
  shownSteps = StepsOf(*npcData);  // UpdateShow begins anew when they have changed
  Say(*first, OptionsAboutQuests(*npcData));
}

void TownPanel::UpdateShowOneBtn(const npcDialogueData& data) {
  Say(data, {});
}

// Shows what the person says and what the player can reply. The options about quests come first.
void TownPanel::Say(const npcDialogueData& data,
                    std::vector<MapPanelChosenItemUI::Option> aboutQuests) {
  options = std::move(aboutQuests);
  for (size_t i = 0; i < data.type.size(); ++i)
    options.push_back({.data = &data, .index = i, .quest = nullptr});
  descText.SetText(WithName(data.npcWord));
  choices.Fill(options, &MapPanelChosenItemUI::SetInfo);
  // Some options say when a boss returns, which only the server knows. One request is enough, since
  // all are about the same boss. An option about a quest shows the quest's name and needs none.
  const auto asks =
      std::ranges::find(options, ChosenType::RequestBossInfo, &MapPanelChosenItemUI::Option::Type);
  if (asks != options.end() && !asks->quest)
    Model().CTosUpdateYeWaiBossInfo(BossesFor::People, {asks->Param()}).ShowWait();
}

void TownPanel::UpdateOptions() {
  for (size_t i = 0; i < options.size() && i < choices.Count(); ++i)
    if (options[i].Type() != ChosenType::RequestBossInfo) choices[i].SetInfo(options[i]);
}

void TownPanel::UpdateDesc(const BossInfo& boss) const {
  for (size_t i = 0; i < options.size() && i < choices.Count(); ++i)
    if (options[i].Type() == ChosenType::RequestBossInfo && options[i].Param() == boss.bossID)
      choices[i].UpdateDesc(boss);
}

// Does what the player has chosen in the conversation. If he has chosen a quest, the person talks
// about it. If a choice opens a page, the conversation is hidden until he closes this page.
void TownPanel::OnOptionClick(int index) {
  const MapPanelChosenItemUI::Option option = options.at(index);
  if (option.quest) {
    talk.taskItem = option.quest->task;
    return UpdateShowOneBtn(*option.data);
  }
  const Ref<SceneObject> below = PagesAbove::Top();
  // The page may open at once, or only when the server has replied.
  talk.hideIfPageOpened = {this, [this, below] { HideIfPageOpened(below); }};
  RunNpcOption(talk, option.Type(), option.Param());
  HideIfPageOpened(below);
}

// If a page has opened above the page `below`, hides the conversation. It comes back when the
// player closes the new page, if `below` is still open then.
void TownPanel::HideIfPageOpened(const Ref<SceneObject>& below) {
  SceneObject* opened = PagesAbove::Top();
  if (!IsShown() || opened == below.Get()) return;
  Hide();
  const auto talkOn = [place = id, npc = npcData, isIsland = talk.isIsland] {
    TownPanel& town = PanelFor(isIsland);
    town.Show(place);
    if (npc) town.SetNpcData(*npc);
  };
  // This component belongs to the layer of the pages, because a hidden panel can't watch them.
  MyUiManger::LayerObject(Layer::Page).GetOrAdd<WayBack>().WhenClosed(opened, below.Get(), talkOn);
}

TownPanel* TownOf(const CastleNpcData& npc) {
  if (npc.mapID == penglai) return PengLaiPanel::_instance.Get();
  return MapNpcPanel::_instance.Get();
}
