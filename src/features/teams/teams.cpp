#include "features/teams/teams.h"

#include "config/boss.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/bosses/ZhanDouJieSuanPanel.h"
#include "features/bosses/attack.h"
#include "features/combat/Adventure.h"
#include "features/combat/UIAction.h"
#include "features/teams/expedition.h"
#include "features/teams/rooms.h"
#include "features/teams/ruinsteams.h"
#include "net/GlobleIPConfig.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

using namespace GameServerMessage;

bool IsFreeForTeam() {
  const CombatManner manner = Adventure::Manner();
  const bool isInDungeon = manner == CombatManner::Fuben || manner == CombatManner::DuorenFuben ||
                           manner == CombatManner::RoomYiJiFuben;
  if (isInDungeon) MessageManger::Show("当前正在副本战斗中，无法加入！");
  return !isInDungeon;
}

void CallForMembers(const std::string& text, bool isAcross, std::vector<int32_t> numbers) {
  Model()
      .CTosTextInfos(VQTEXTINFOTYPE_WORLD, text, /*receiveActorID=*/0, ChatLine::TeamCall, isAcross,
                     std::move(numbers))
      .Then({&Model(), [] { MessageManger::Show("消息发送成功！"); }});
}

void AskRuinsTeam(RuinsOp what, int teamID, int fubenID, const std::string& whose,
                  const std::string& newName) {
  Model()
      .CTosMultipleInstanceTeamOp(teamID, fubenID, /*actorID=*/0, VQTeamOpTYPE_LEAVE, newName,
                                  /*psw=*/"", /*bKuaFu=*/true,
                                  whose.empty() ? Player().actorKey() : whose,
                                  static_cast<int>(what), TeamFor::Ruins)
      .ShowMask();
}

bool IsOfThisServer(const std::string& actorKey) {
  return actorKey.empty() ||
         ToolManager::GetServerID(actorKey) == Varne::GlobleIPConfig::currentServerData.id;
}

OtherPlayer WithPresentLevel(OtherPlayer member) {
  if (member.actorID != Player().actorID) return member;
  member.level = MainLevel();
  member.realm = Player().jingjieLevel;
  return member;
}

void RegisterTeams() {
  RegisterRooms();
  RegisterTeamBosses();
  RegisterRuinsTeams();
  RegisterExpeditionMap();
  RegisterExpeditionNews();
}

// --- Replies and pushes about teams, for dungeons and for the ruins ---

namespace {

void OpenRoom() {
  if (Model().HasPlayerLeft()) return;
  MyUiManger::CloseBtnClick("DuorenZuduiPanel");
  if (!DuorenFangjianPanel::Instance().IsShown()) DuorenFangjianPanel::Instance().Show();
}

// The player has left his team for a dungeon. For him, its fight ends.
void HearOfLeaving() {
  DuorenFangjianPanel* room = DuorenFangjianPanel::_instance.Get();
  if (room) room->ClearAndClose();  // this also ends the fight
  MessageManger::Show("你离开了队伍！");
  const bool isStillFighting = Model().isFightingDuorenFuben && Adventure::_instance;
  if (!room && isStillFighting) Adventure::_instance->ZhongduanCombat("挑战副本失败！");
}

// Tells the player that his request about a team for a dungeon was successful.
void HearOfRoom(const TocMultipleInstanceTeamOp& reply) {
  switch (reply.opType) {
    case VQTeamOpTYPE_ENTER:
      MessageManger::Show("加入队伍成功！");
      if (!Model().isFightingDuorenFuben) OpenRoom();
      return;
    case VQTeamOpTYPE_LEAVE:
      return HearOfLeaving();
    case VQTeamOpTYPE_KICK:
      return MessageManger::Show("移除成功！");
    case VQTeamOpTYPE_INVITE:
      return MessageManger::Show("成功发出邀请！");
    case VQTeamOpTYPE_MODIFY:
      return MessageManger::Show("修改成功！");
    default:
      return;
  }
}

// Shows a team's fight. The server sends the fights of a dungeon in several parts, and only the
// first one opens the page. After the fights, `back` says which page opens again.
void Watch(const TocFightDuoRenFuBen& fight, UIActionPanelCallType back) {
  if (!Adventure::_instance) return;
  // SetTocFightDuorenFuben sets the flag, so this reads it first.
  const bool isFirstPart = !Model().isFightingDuorenFuben;
  Adventure::_instance->SetTocFightDuorenFuben(fight);
  if (!isFirstPart) return;
  UIAction::Forget();
  MenuBtn::OnCombatBtnClick();  // opens the page with the fight
  UIAction::setAction(/*event=*/{}, back);
}

void ShowResult(const TocFightDuoRenFuBen& fight, bool wasInRoom) {
  using Result = ZhanDouJieSuanPanel;
  const int whose = wasInRoom ? Result::teamInRoom : Result::teamElsewhere;
  MyLauncher::BaseCreatorShow("ZhanDouJieSuanPanel", whose, fight);
}

// Returns whether the player has started another fight while he waited for his team's.
bool IsInOwnFight(CombatManner ofTeam) {
  return !Adventure::IsAgainstUsualMonsters() && Adventure::Manner() != ofTeam;
}

// Shows a fight in a ruin. During automatic fights, only requests the boss's new state.
void HearOfRuinsFight(const TocFightDuoRenFuBen& fight) {
  const bool isAutomatic = YiJiTanXianPanel::_instance && YiJiTanXianPanel::_instance->baotuFight;
  if (!isAutomatic) {
    MyUiManger::CloseBtnClick("YiJiBossPanel");
    if (IsInOwnFight(CombatManner::RoomYiJiFuben)) return ShowResult(fight, /*wasInRoom=*/false);
    return Watch(fight, UIActionPanelCallType::TanSuoYiJi);
  }
  MessageManger::Show("攻击遗迹怪物成功");
  const auto& team = Player().multipleInstanceTeamData;
  const auto& places = fight.fightInfo->indexs;  // the first one is where the boss is
  if (team && !places.empty())
    Model().CTosActorMultipleInstanceYiJiPointInfo(team->fubenID, places[0]);
}

// Closes the pages where players wait for a team's fight. Returns whether one of them was open.
bool CloseRoom() {
  bool wasOpen = false;
  for (const char* name : {"DuorenZuduiPanel", "DuorenFangjianPanel", "ZuDuiShouLingPanel"}) {
    const Panel* page = MyUiManger::GetUI(name);
    wasOpen = wasOpen || (page && page->IsShown());
    MyUiManger::CloseBtnClick(name);
  }
  return wasOpen;
}

// Shows a fight in a dungeon. Shows only its result if the player has chosen this in the team's
// room, or if the fight would break off his own.
void HearOfDungeonFight(const TocFightDuoRenFuBen& fight) {
  DuorenFangjianPanel* room = DuorenFangjianPanel::_instance.Get();
  const bool isSkipped =
      (room && room->IsSkipping(fight.teamID)) || IsInOwnFight(CombatManner::DuorenFuben);
  if (room && room->IsIn(fight.teamID)) room->ForgetTeam();  // the fight has disbanded it
  const bool wasInRoom = CloseRoom();
  if (isSkipped) return ShowResult(fight, wasInRoom);
  const FubenData* dungeon = Tables().fubendata.Find(fight.fightInfo->fubenid);
  const bool isTeamDungeon = dungeon && dungeon->type == FubenData::OfTeam;
  using enum UIActionPanelCallType;
  const auto pageAfterwards = isTeamDungeon ? HomeDuoRenFuBen : None;  // None opens no page
  Watch(fight, pageAfterwards);
}

}  // namespace

// Shows the teams that the player can join, or his own team, or the map if it has entered its ruin.
void LogicModel::STocActorMultipleInstanceTeamData(const TocActorMultipleInstanceTeamData& reply) {
  if (reply.fubenTypeFlag == TeamFor::Dungeon) {
    DuorenFangjianPanel* room = DuorenFangjianPanel::_instance.Get();
    if (room && room->IsFor(reply.fubenID)) return room->Show();
    return DuorenZuduiPanel::Instance().Show(reply);
  }
  const auto& team = Player().multipleInstanceTeamData;
  const bool isInRuin = Player().YiJiKuaFuTanXianTeamID != 0 && team && team->startTime > 0;
  if (isInRuin) return YiJiTanXianPanel::Instance().Show();
  DuiwuListPanel::Instance().Show(reply.infos, reply.fubenID);
}

// Opens the panel of the player's new team for a ruin. For a dungeon's team, OpenRoom does this.
void LogicModel::STocCreateMultipleInstanceTeam(const TocCreateMultipleInstanceTeam& reply) {
  if (reply.bIsSuccess && reply.fubenTypeFlag == TeamFor::Ruins)
    MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", true);
}

void LogicModel::STocMultipleInstanceTeamOp(const TocMultipleInstanceTeamOp& reply) {
  if (!reply.bIsSuccess) return Log::Info("STocMultipleInstanceTeamOp:队伍操作出错");
  reply.fubenTypeFlag == TeamFor::Dungeon ? HearOfRoom(reply) : HearOfRuinsTeam(reply);
}

// Takes over the state of the player's own team. A teamID of 0 means that he has none.
void LogicModel::STocSelfMultipleInstanceTeamInfo(const TocSelfMultipleInstanceTeamInfo& reply) {
  if (!reply.info) return;
  if (reply.fubenTypeFlag != TeamFor::Dungeon) return UpdateRuinsTeam(*reply.info);
  DuorenFangjianPanel& room = DuorenFangjianPanel::Instance();
  if (reply.info->teamID == 0) return room.OnTeamGone();
  const bool isKnown = room.IsIn(reply.info->teamID);
  room.UpdateShow(*reply.info);
  // Only the room of a new team opens by itself, because the player may be on another page while
  // others join. If he has asked to join, the reply to his request opens it.
  if (!isKnown && !isFightingDuorenFuben && !Awaits<TosMultipleInstanceTeamOp>()) OpenRoom();
}

// Empty, because the player gets the invitation as a link in the chat.
void LogicModel::STocMultipleInstanceInviteInfo(const TocMultipleInstanceInviteInfo&) {}

// If the captain has removed the player from his team, tells him so and closes its pages.
void LogicModel::STocTeamUnactiveNotice(const TocTeamUnactiveNotice& reply) {
  if (reply.type != VQTEAMUNACTIVETYPE_KICKED) return;
  if (reply.fubenTypeFlag == TeamFor::Ruins) {
    MyUiManger::CloseBtnClick("YiJiDuiwuListPanel");
    return LeaveRuinsTeam("你被请离了队伍！");
  }
  MessageManger::Show("你被请离了队伍！");
  if (reply.fubenTypeFlag == TeamFor::Dungeon && DuorenFangjianPanel::_instance)
    DuorenFangjianPanel::_instance->ClearAndClose();
}

void LogicModel::STocSelfTeamMemberChange(const TocSelfTeamMemberChange& reply) {
  if (reply.type == VQTEAMUNACTIVETYPE_LEAVE && isFightingDuorenFuben)
    MessageManger::Show(PlayerName(reply.name) + "离开了队伍！");
}

// Shows a fight of the player's team, in a dungeon or in a ruin.
void LogicModel::STocFightDuoRenFuBen(const TocFightDuoRenFuBen& reply) {
  if (!reply.fightInfo) return;
  // After a reconnect, the server sends only the rewards, without the rounds of the fight.
  const auto& fights = reply.fightInfo->fightInfos;
  const bool hasNoRounds = !fights.empty() && fights[0].infos.empty();
  if (hasNoRounds) return ShowResult(reply, /*wasInRoom=*/false);
  if (reply.fubenTypeFlag == TeamFor::Dungeon) return HearOfDungeonFight(reply);
  HearOfRuinsFight(reply);
}
