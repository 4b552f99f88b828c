// Teams for dungeons: the list of teams, and the room where a team gathers.

#include "features/teams/rooms.h"

#include "config/NetManager.h"
#include "config/boss.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/combat/Adventure.h"
#include "features/dungeons/FubenBtn.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/teams/teams.h"
#include "net/GlobleIPConfig.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int longestPassword = 12;

// Returns where each character begins, because UTF-8 characters can have several bytes.
std::vector<size_t> Characters(std::string_view text) {
  std::vector<size_t> starts;
  for (size_t i = 0; i < text.size(); ++i)
    if ((text[i] & 0xC0) != 0x80) starts.push_back(i);
  return starts;
}

// Shortens a name to a text such as 云舟..., so that three names fit into a row.
std::string Shortened(const std::string& name) {
  constexpr size_t most = 2;
  const auto characters = Characters(name);
  return characters.size() > most ? name.substr(0, characters[most]) + "..." : name;
}

void Join(const MultipleInstanceTeamData& team, const std::string& password) {
  Model()
      .CTosMultipleInstanceTeamOp(team.teamID, team.fubenID, Player().actorID, VQTeamOpTYPE_ENTER,
                                  /*rootName=*/"", password, team.bKuaFu, /*strParam=*/"",
                                  /*iParam=*/0, TeamFor::Dungeon)
      .ShowMask();
}

// The dialog where the player enters the password of a team that he wants to join.
class ShuruMimaPanel final : public SinglePanel<ShuruMimaPanel> {
 public:
  using Panel::Show;
  void Show(const MultipleInstanceTeamData& newTeam) {
    team = newTeam;
    input.SetText("");
    Panel::Show();
  }
  void Hide() override {
    team = {};
    Panel::Hide();
  }

 private:
  void OnBtnClick();

  Input input{this, "InputField", &ShuruMimaPanel::OnBtnClick, "队伍密码"};
  Button sureBtn{this, "Button", &ShuruMimaPanel::OnBtnClick, "确定"};

  MultipleInstanceTeamData team;
};

// Asks to join the team with the typed password. The server checks whether it is the right one.
void ShuruMimaPanel::OnBtnClick() {
  const std::string& typed = input.GetText();
  if (typed.empty()) return MessageManger::Show("密码错误！");
  if (!ToolManager::FnIsDigitOrLetter(typed, /*iMinLong=*/0, longestPassword, "密码")) return;
  if (!IsFreeForTeam()) return;
  if (team.teamID == 0)
    MessageManger::Show("密码错误，数据错误！");
  else
    Join(team, typed);
  Hide();
}

// The panel where the player chooses a dungeon for teams.
class DuorenFubenPanel final : public SinglePanel<DuorenFubenPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Duoren}); }
  void OnCloseBtnClick() {
    Hide();
    DoufaPanel::Instance().OnMenuBtnClick();
  }

  Rows<FubenBtn> cards{this, "list"};
  Button closeBtn{this, "closeBtn", &DuorenFubenPanel::OnCloseBtnClick};
};

// Lists the dungeons that teams enter from this panel. They enter others from the world map.
void DuorenFubenPanel::UpdateShow() {
  std::vector<Shared<FubenListData>> dungeons;
  for (const auto [id, row] : Tables().fubendata) {
    if (row->type != FubenData::OfTeam || id > lastTeamDungeonWithCard) continue;
    if (const auto state = Find(Player().fubenListData, id)) dungeons.push_back(state);
  }
  cards.Fill(dungeons,
             [](FubenBtn& card, const Shared<FubenListData>& state) { card.SetFubenBtn(*state); });
}

// Puts the server's new value into a field, unless the player has edited the last one there.
void UpdateUnlessEdited(const Input& field, std::string& last, const std::string& now) {
  if (field.GetText() == last) field.SetText(now);
  last = now;
}

}  // namespace

// Shows a team that the player can join, with a picture for each seat, taken or free.
void DuoRenItemUI::SetData(const MultipleInstanceTeamData& team) {
  multipleInstanceTeamData = team;
  titleText.SetText(PlayerName(team.name));
  locked.SetActive(!std::string(team.psw).empty());
  for (int seat = 1; seat <= seatsOfRoom; ++seat) {
    if (seat <= std::ssize(team.users)) {
      ShowMember(seat, team.users[size_t(seat - 1)]);
      continue;
    }
    photos[seat].SetPicture("slot hero");
    names[seat].SetText("");
    vips[seat].SetText("");
  }
}

// Shows a member of the team in his seat. The server doesn't send his costume.
void DuoRenItemUI::ShowMember(int seat, const MultipleInstanceUserData& user) {
  constexpr int noCostume = 0;
  const std::string name = PlainText(Shortened(ToolManager::GetUTF8Str(user.name)));
  const VipData* vip = Tables().vipData.Find(user.vipLv);
  photos[seat].SetPicture("head " +
                          PlayerInfoForSocket::GetSexIndexIconName(noCostume, user.headIcon));
  names[seat].SetText("{}级 {}", user.lv, name);
  vips[seat].SetText(vip ? vip->name : "");
}

void DuoRenItemUI::OnJinruBtnClick() {
  if (!IsFreeForTeam()) return;
  if (!std::string(multipleInstanceTeamData.psw).empty())
    return ShuruMimaPanel::Instance().Show(multipleInstanceTeamData);
  Join(multipleInstanceTeamData, "");
}

void DuorenZuduiPanel::Show(const TocActorMultipleInstanceTeamData& answer) {
  list = answer;
  Panel::Show();
}

// Lists the teams for this dungeon that the player can join.
void DuorenZuduiPanel::UpdateShow() {
  const FubenData* dungeon = Tables().fubendata.Find(list.fubenID);
  const bool isBoss = dungeon && dungeon->IsTeamBoss();
  bossZuDuiBtn.SetActive(isBoss);
  putongZuDuiBtn.SetActive(!isBoss);
  nameText.SetText(dungeon ? dungeon->name : "");
  teams.Fill(list.infos, &DuoRenItemUI::SetData);
  noneText.SetActive(list.infos.empty());
}

void DuorenZuduiPanel::Refresh() {
  Model()
      .CTosActorMultipleInstanceTeamData(list.fubenID, /*bKuaFu=*/true, TeamFor::Dungeon)
      .ShowMask();
}

// Creates a team named after the player and, if all servers can join it (`isAcross`), his server.
void DuorenZuduiPanel::Create(bool isAcross) {
  const std::string server =
      isAcross ? fmt::format("s{}.", Varne::GlobleIPConfig::currentServerData.id) : "";
  const std::string name = server + Player().playerName + "的队伍", noPassword;
  Model()
      .CTosCreateMultipleInstanceTeam(list.fubenID, name, noPassword, isAcross, TeamFor::Dungeon)
      .ShowMask();
}

void DuorenFangjianPanel::OnCreate() {
  UpdateOn({PlayerChange::Level});
  Notifier::Reg("all anew", {this, &DuorenFangjianPanel::OnReconnect});
}

void DuorenFangjianPanel::OnReconnect() {
  isSendNotice = false;  // the player's call for members may be lost, so he can send it again
  // The team's fight may have begun in the meantime, so this requests the team's state.
  if (team.teamID != 0) Model().CTosSelfMultipleInstanceTeamInfo(team.bKuaFu, TeamFor::Dungeon);
}

// Called when the server says that the player's team no longer exists.
void DuorenFangjianPanel::OnTeamGone() {
  if (team.teamID == 0) return;
  MessageManger::Show("队伍已出战或已解散");
  ClearAndClose();
}

// Takes over the state of the player's team that the server has sent.
void DuorenFangjianPanel::UpdateShow(const MultipleInstanceTeamData& newTeam) {
  if (newTeam.teamID != team.teamID) {
    skip.Set(true);  // shows only the result of the next fight
    // Empties the fields, so that UpdateShow fills them with the new team's name and password.
    nameInput.SetText("");
    passwordInput.SetText("");
    titleStr = psdStr = "";
  }
  team = newTeam;
  UpdateShow();
}

bool DuorenFangjianPanel::IsCaptain() const {
  return team.teamID > 0 && team.leaderID == Player().actorID;
}

// Returns a title such as 万妖谷-困难. The same dungeon has an id for each difficulty: that of the
// easiest is its commonID, and each step up adds a thousand.
std::string DuorenFangjianPanel::TitleOfDungeon() const {
  constexpr const char* difficulties[] = {"普通", "困难", "地狱"};
  constexpr int idsPerStep = 1000, hardest = int(std::size(difficulties)) - 1;
  const FubenData* dungeon = Tables().fubendata.Find(team.fubenID);
  if (!dungeon) return "";
  const int steps = std::clamp((dungeon->fubenid - dungeon->commonID) / idsPerStep, 0, hardest);
  // A harder dungeon's own name already contains its difficulty, such as 万妖谷·困难.
  const FubenData* easiest = Tables().fubendata.Find(dungeon->commonID);
  const std::string& name = (easiest ? easiest : dungeon)->name;
  return TextManager::SetColor(name, ColorMySelf::Green) + "-" + difficulties[steps];
}

// Shows the player's team. Its captain can edit the name and the password, others only read them.
void DuorenFangjianPanel::UpdateShow() {
  const bool isCaptain = IsCaptain();
  const std::string name = ToolManager::GetUTF8Str(team.name), password = team.psw;
  // Keeps what the captain is typing. titleStr and psdStr hold the last values from the server.
  UpdateUnlessEdited(nameInput, titleStr, name);
  UpdateUnlessEdited(passwordInput, psdStr, password);
  nameText.SetText(PlainText(name));
  passwordText.SetText(password.empty() ? "无" : PlainText(password));
  SetAllActive({&nameInput, &passwordInput, &saveBtn}, isCaptain);
  SetAllActive({&nameText, &passwordText}, !isCaptain);
  const FubenData* dungeon = Tables().fubendata.Find(team.fubenID);
  caption.SetText(dungeon ? fmt::format("{}（{}级）", TitleOfDungeon(), dungeon->lv) : "");
  ShowMembers();
}

// Shows who is in the team. The first member is the captain, who can remove the others.
void DuorenFangjianPanel::ShowMembers() {
  for (int seat = 1; seat <= seatsOfRoom; ++seat) {
    PlayerLine& line = *members[seat];
    if (seat > std::ssize(team.users)) {
      line.ShowVacant(fmt::format("{}号位正在等待玩家加入", seat));
      continue;
    }
    const MultipleInstanceUserData& user = team.users[size_t(seat - 1)];
    line.Show(ToOtherPlayer(user));
    if (user.fuhuoTimes > 0) line.SetNote(fmt::format("复活：{}次", user.fuhuoTimes));
    if (IsCaptain() && seat > 1)
      line.SetButton(1, "移除",
                     {this, [this, id = user.userID] { Operate(VQTeamOpTYPE_KICK, id); }});
  }
}

void DuorenFangjianPanel::Hide() {
  isSendNotice = false;
  Panel::Hide();
}

void DuorenFangjianPanel::Operate(CmdTeamOpType what, int actorID, const std::string& name,
                                  const std::string& password) {
  Model()
      .CTosMultipleInstanceTeamOp(team.teamID, team.fubenID, actorID, what, name, password,
                                  team.bKuaFu, "", 0, TeamFor::Dungeon)
      .ShowMask();
}

// Saves the name and the password that the captain has typed for his team.
void DuorenFangjianPanel::OnSaveBtnClick() {
  // The toast says 10, but the name that a team for all servers gets at first can have up to 15.
  constexpr size_t longest = 15;
  const std::string name = nameInput.GetText(), password = passwordInput.GetText();
  const bool isChanged = name != titleStr || password != psdStr;
  if (!isChanged || !IsCaptain()) return;
  if (IsBlank(name)) return MessageManger::Show("队伍名称不能为空！");
  if (Characters(name).size() > longest) return MessageManger::Show("队伍名称最多10个字！");
  if (!ToolManager::FnIsDigitOrLetter(password, /*iMinLong=*/0, longestPassword, "密码")) return;
  if (const std::string word = NetManager::_instance->CheckStringMingan(name); !word.empty())
    return MessageManger::Show(fmt::format("名字中包含敏感字 {} 请重新输入", word));
  Operate(VQTeamOpTYPE_MODIFY, Player().actorID, name, password);
}

// Invites the player with the typed id.
void DuorenFangjianPanel::OnYaoqingBtnClick() {
  constexpr int longestID = 8;
  const std::string& typed = guest.GetText();
  if (typed.empty()) return MessageManger::Show("被邀请的玩家ID不能为空！");
  // Refuses ids that are too long. Letters are refused below, with a toast that asks for digits.
  if (!ToolManager::FnIsDigitOrLetter(typed, /*iMinLong=*/0, longestID, "玩家ID")) return;
  const std::optional<int> id = ReadWhole(typed);
  if (!id) return MessageManger::Show("输入内容非法只能输入数字！");
  if (*id <= 0) return MessageManger::Show("玩家ID不能为0！");
  Operate(VQTeamOpTYPE_INVITE, *id, "", team.psw);
}

// Calls for members in the world's chat, with a link to the team.
void DuorenFangjianPanel::OnSendChatBtnClick() {
  const FubenData* dungeon = Tables().fubendata.Find(team.fubenID);
  if (!dungeon) return;
  CallForMembers(
      fmt::format("{}{}级！{}", TitleOfDungeon(), dungeon->lv, team.bKuaFu ? "（跨服）" : ""),
      team.bKuaFu, {team.teamID, team.fubenID, team.bKuaFu});
  isSendNotice = true;
}

void DuorenFangjianPanel::SureFight() {
  Model()
      .CTosFightDuoRenFuBen(team.teamID, /*fightIndex=*/0, team.bKuaFu, /*fubenID=*/0,
                            TeamFor::Dungeon)
      .ShowMask();
}

// Leaves the team. The room closes when the server has confirmed it.
void DuorenFangjianPanel::OnCloseBtnClick() {
  if (team.teamID == 0) return Hide();
  Operate(VQTeamOpTYPE_LEAVE, Player().actorID);
}

// Closes the room of a team that the player has left, or from which he was removed.
void DuorenFangjianPanel::ClearAndClose() {
  const auto& teams = DuorenZuduiPanel::_instance;
  const bool isFromList = IsShown() && teams && teams->IsFor(team.fubenID);
  Hide();
  ForgetTeam();
  // The fight of a team ends for a player who leaves it.
  if (Model().isFightingDuorenFuben && Adventure::_instance)
    return Adventure::_instance->ZhongduanCombat(/*showTips=*/"");
  if (isFromList) teams->Refresh();
}

// Registers the pages for dungeon teams. If the server says that a team is gone, its room closes.
void RegisterRooms() {
  MyLauncher::Add<DuorenFubenPanel>("DuorenFubenPanel", "多人副本");
  MyLauncher::Add<DuorenZuduiPanel>("DuorenZuduiPanel", "组队");
  MyLauncher::Add<ShuruMimaPanel>("ShuruMimaPanel", "队伍密码");
  MyLauncher::Add<DuorenFangjianPanel>("DuorenFangjianPanel", "队伍");
  SureDialoguePanel::AddAction("DuorenSureFight",
                               [] { DuorenFangjianPanel::Instance().SureFight(); });
  constexpr int noSuchRoom = 1059;
  LogicModel::OnErrCode(noSuchRoom, [] {
    if (!DuorenFangjianPanel::_instance) return;
    DuorenFangjianPanel::_instance->Hide();
    DuorenFangjianPanel::_instance->ForgetTeam();
  });
}
