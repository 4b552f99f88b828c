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

constexpr int island = 4601;

std::string WithName(std::string text) {
  const std::string& name = Player().playerName;
  for (size_t at = text.find("%s"); at != text.npos; at = text.find("%s", at + name.size()))
    text.replace(at, 2, name);
  return text;
}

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

bool IsOffered(const TaskItem& quest, int npc) {
  constexpr int forItems = 1;
  const Task& task = *quest.task;
  if (task.recNpcID != task.npcID && task.recNpcID == npc && quest.step > VQTASKSTATUS_UNACTIVE &&
      task.diaLogID01 < 1)
    return false;  // The quest is in progress, and must be finished with another person.
  if (!Player().CheckFinishTask(task.lastTaskID)) return false;
  const auto& wanted = task.recParams;
  return task.recDition != forItems || (wanted.size() == 2 && wanted[0] >= 1 && wanted[1] >= 1 &&
                                        Player().ComputeInventoryNum(wanted[0]) >= wanted[1]);
}

std::string LabelOf(const MapPanelChosenItemUI::Option& option) {
  if (option.quest) {
    const Task& task = *option.quest->task;
    const bool hasPart = !task.subName.empty() && task.subName != "0";
    return TextManager::SetQualityColor((hasPart ? task.subName : "") + task.name, task.quality);
  }
  std::string text = WithName(option.data->text.at(option.index));
  if (option.Type() == ChosenType::ConsiseXiuWei && (option.Param() == 1 || option.Param() == 2))
    text += fmt::format("(今日剩余{}次)",
                        option.Param() == 1 ? Player().ExpTradeXiuwe : Player().CoinTradeXiuwe);
  return text;
}

// In a conversation, some choices open another page. When the player closes that page, WayBack
// reopens the conversation.
class WayBack final : public Component {
 public:
  void From(SceneObject* opened, SceneObject* before, std::function<void()> talkOn) {
    page = opened;
    map = before;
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

}  // namespace

void MapNpcPanelItemUI::SetInfo(const CastleNpcData* npc) {
  icon.SetPicture("figure " + npc->name);
  npcName.SetText(npc->name);
  SetChosen(false);
}

void MapNpcPanelItemUI::SetChosen(bool isChosen) {
  chosen.SetActive(isChosen);
  icon.Object().SetScale(isChosen ? 1.1f : 1);
}

void MapPanelChosenItemUI::SetInfo(const Option& option) {
  backAt = 0;
  pattern = LabelOf(option);
  // The text of some options is only a placeholder for data about a boss, such as #Boss. Dots are
  // shown until the server has sent this data.
  const bool isAwaited = pattern.starts_with("#");
  desc.SetText(isAwaited ? "……" : pattern);
}

void MapPanelChosenItemUI::UpdateDesc(const BossInfo& boss) {
  const BossData* row = Tables().bossData.Find(boss.bossID);
  const auto shows = [this](const char* what) { return pattern.find(what) != std::string::npos; };
  if (!row) return;
  const std::string power = fmt::format("仙元力{}", boss.leftXp);
  if (shows("#Boss")) {
    std::string text =
        row->name + "，" +
        TextManager::SetColor("气血" + ToolManager::NumShow(boss.leftHP), ColorMySelf::Battle_Red);
    if (boss.leftXp >= 1) text += "，" + TextManager::SetColor(power, ColorMySelf::Battle_Green);
    desc.SetText(text);
  } else if (shows("#XY")) {
    desc.SetText(power);
  } else if (shows("#CD")) {
    bossID = boss.bossID;
    backAt = boss.deadTime > 0 ? boss.deadTime + row->missSecond : 0;
    ShowReturn();
  }
}

// Counts down the seconds until a dead boss comes back, and then requests its new state.
void MapPanelChosenItemUI::OnSecond() {
  if (backAt != 0 && ShowReturn() < 1) Model().CTosUpdateYeWaiBossInfo(BossesFor::People, {bossID});
}

int MapPanelChosenItemUI::ShowReturn() {
  const int left = backAt - Main::_instance->GetCurrentTime();
  desc.SetText(left < 1 ? TextManager::SetColor("已刷新", ColorMySelf::Green)
                        : TextManager::SetRedColor(fmt::format("{}秒后重生", left)));
  return left;
}

void TownPanel::OnCreate() {
  UpdateOn({PlayerChange::Tasks, PropCouple::ExpTradeXiuwe, PropCouple::CoinTradeXiuwe});
}

void TownPanel::Show(int castleID) {
  id = castleID;
  npcData = nullptr;
  people.clear();
  const CastleData& row = Tables().castleData[id];
  if (!row.intParam.empty() && row.intParam[0] > 0)
    for (const int npc : row.intParam)
      if (npc > 0) people.push_back(&Tables().castleNpcData[npc]);
  npcs.Fill(people, &MapNpcPanelItemUI::SetInfo);
  Panel::Show();
  if (!people.empty()) SetNpcData(*people.front());
}

void TownPanel::UpdateShow() {
  const CastleData* row = Tables().castleData.Find(id);
  title.SetText(row ? row->name : "");
  castleDesc.SetText(row ? row->desc : "");
  if (!npcData || StepsOf(*npcData) != shownSteps) return UpdateShowChosen();
  UpdateOptions();
}

std::vector<std::pair<int, int>> TownPanel::StepsOf(const CastleNpcData& npc) {
  std::vector<std::pair<int, int>> steps;
  if (const auto his = Player().NpcTaskItemDic.find(npc.id); his != Player().NpcTaskItemDic.end())
    for (const auto& [chain, quest] : his->second) steps.emplace_back(quest->taskId, quest->step);
  return steps;
}

void TownPanel::MarkChosen() {
  for (size_t i = 0; i < people.size() && i < npcs.Count(); ++i)
    npcs[i].SetChosen(people[i] == npcData);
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

void TownPanel::UpdateShowChosen() {
  MarkChosen();
  const npcDialogueData* first =
      npcData ? Tables().npcDialogueData.Find(npcData->startID) : nullptr;
  chosenPanel.SetActive(first);
  if (!first) return;
  shownSteps = StepsOf(*npcData);
  std::vector<MapPanelChosenItemUI::Option> quests;
  if (const auto his = Player().NpcTaskItemDic.find(npcData->id);
      his != Player().NpcTaskItemDic.end())
    for (const auto& [chain, quest] : his->second)
      if (const npcDialogueData* line = IntaskDialogue(*quest);
          line && !line->type.empty() && IsOffered(*quest, npcData->id))
        quests.push_back({line, 0, quest});
  Say(*first, std::move(quests));
}

void TownPanel::UpdateShowOneBtn(const npcDialogueData& data) {
  Say(data, {});
}

void TownPanel::Say(const npcDialogueData& data, std::vector<MapPanelChosenItemUI::Option> said) {
  options = std::move(said);
  for (size_t i = 0; i < data.type.size(); ++i) options.push_back({&data, i, nullptr});
  descText.SetText(WithName(data.npcWord));
  choices.Fill(options, &MapPanelChosenItemUI::SetInfo);
  // Some options say when a boss returns, which only the server knows. They are all about the same
  // boss, so one request is enough. An option for a quest only shows the quest's name, so it needs
  // no request.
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

void TownPanel::OnOptionClick(int index) {
  const MapPanelChosenItemUI::Option option = options.at(index);
  if (!option.quest) {
    map = PagesAbove::Top();
    RunNpcOption(talk, option.Type(), option.Param());
    return MakeRoom();
  }
  talk.taskItem = option.quest->task;
  UpdateShowOneBtn(*option.data);
}

// If the player's choice has opened a page, hides the conversation until he closes this page.
void TownPanel::MakeRoom() {
  if (!IsShown() || PagesAbove::Top() == map.Get()) return;
  Hide();
  auto& wayBack = MyUiManger::LayerObject(Layer::Page).GetOrAdd<WayBack>();
  wayBack.From(PagesAbove::Top(), map.Get(), [place = id, npc = npcData, isIsland = talk.isIsland] {
    TownPanel& town =
        isIsland ? static_cast<TownPanel&>(PengLaiPanel::Instance()) : MapNpcPanel::Instance();
    town.Show(place);
    if (npc) town.SetNpcData(*npc);
  });
}

TownPanel* TownOf(const CastleNpcData& npc) {
  if (npc.mapID == island) return PengLaiPanel::_instance.Get();
  return MapNpcPanel::_instance.Get();
}
