// The tabs and buttons below the fight that the player watches.

#include "config/monster.h"
#include "config/worldmap.h"
#include "core/MessageManger.h"
#include "features/combat/CombatPanel.h"
#include "features/guide/YinDaoManager.h"
#include "features/social/ChatBox.h"
#include "player/LocalCacheData.h"
#include "player/worlds.h"
#include "protocol/operations.h"
#include "rules/worlds.h"
#include "ui/HelpPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

constexpr int practiceCliff = 101;  // a map that the player only reaches with a transfer charm
constexpr int firstMapWithWorld = 1021;
constexpr float shrunkScale = 0.68f;  // of the fight while the lower half has more room

}  // namespace

// Shows the tab whose button has this marker: the log of the fights, or one of three chats. The
// names dujie (tribulation) and dongfu (home) don't fit what these tabs show.
void CombatPanel::ShowTab(const Image& marker) {
  const std::pair<const Image&, const Group&> tabs[] = {{chose_battleInfoBtn, panel_combatInfo},
                                                        {chose_dujieInfoBtn, teamShow},
                                                        {chose_chatInfoBtn, chatShow},
                                                        {chose_dongfuInfoBtn, menPaiChatShow}};
  for (const auto& [markerOfTab, tab] : tabs) {
    const bool isChosen = &markerOfTab == &marker;
    markerOfTab.SetActive(isChosen);
    tab.SetActive(isChosen);
  }
  UpdateShowXianJieOrRenJianForChange();  // the tab decides what stands below it
  CheckYinDaoGameOb();                    // the boss's button has a mark only beside the log
}

void CombatPanel::UpdateShowTips() {
  hongdian.SetActive(!teamShow.IsActive() && Chats::calls.Unseen() > 0 &&
                     YinDaoManager::IsOpen(YinDaoBtnName::YaoQing));
}

// Gives the lower half of the screen more room and the fight above it less, or the other way round.
void CombatPanel::OnBigerrBtnClick() {
  isLogTall = !isLogTall;
  const float freed = replay.Object().Size().y * (1 - shrunkScale);
  const float change = isLogTall ? freed : -freed;
  Placement place = combatPanelUI.Object().GetPlacement();
  place.size.y += change;
  place.position.y += change * place.pivot.y;  // the lower edge stays where it is
  combatPanelUI.Object().SetPlacement(place);
  replay.Object().SetScale(isLogTall ? shrunkScale : 1);
  replay->SendAllToPlaces();
  UpdateShowXianJieOrRenJianForChange();  // moves the next reward, and paints another ground
  bigerrBtnImg.Object().SetRotation(isLogTall ? 180 : 0);
}

// Draws what depends on the player's world, on the chosen tab and on his settings.
void CombatPanel::UpdateShowXianJieOrRenJianForChange() {
  ShowButtonsOrChatInput();
  // Only in the mortal world, the player clears one map after the other.
  ShowNextReward(!IsInImmortalWorld() && !LocalCacheData::hideTuiTuReward);
  PaintGround();  // the immortal world has clouds
}

// Shows the buttons for fights or, if the player has switched to chats, an input field.
void CombatPanel::ShowButtonsOrChatInput() {
  const bool isChatOfAllServers = menPaiChatShow.IsActive();  // always has an input field
  const bool isChat = chatShow.IsActive() || isChatOfAllServers;
  ShowFightButtons(!isUIShowChat && !isChatOfAllServers);
  chatShow.Object().Get<ChatShow>()->ShowInput(isUIShowChat);
  panel_pindaoBtnList.SetActive(isUIShowChat && !isChat);  // buttons that lead to the chats
}

void CombatPanel::ShowFightButtons(bool isShown) {
  const bool isImmortal = IsInImmortalWorld();
  combatBtnListPanel.SetActive(isShown && !isImmortal);
  fightBossBtn.SetActive(isShown && !isImmortal);
  combatBtnListxianjiePanel.SetActive(isShown && isImmortal);
  xianjieTanSuoBtn.SetActive(isShown && isImmortal);
}

// Shows or hides the reward that the player will get for clearing the next map.
void CombatPanel::ShowNextReward(bool isShown) {
  constexpr const char* reward = "XuanFuTongGuanPanel";
  if (!isShown) return MyUiManger::CloseBtnClick(reward);
  MyLauncher::Show(reward);
  // Places the panel in the sky above the fight, where the darkness after a victory doesn't cover
  // it.
  if (Panel* panel = MyUiManger::GetUI(reward)) {
    panel->Object().SetParent(Object());
    panel->Object().SetIndex(1);
  }
}

// Paints the place of the fight. The picture's name says where the fight begins, its size in
// percent, and on which map it is, for example "arena 240 100 青竹山". After its last fight in a
// dungeon, the party rests there, although the next fight will be on its map.
void CombatPanel::PaintGround() {
  const bool rests = adventure->Now() == Adventure::Stage::Searching && replay->Record();
  const int fought = rests ? replay->Record()->MapID : Adventure::MapID();
  const MapData* map = Tables().mapData.Find(fought > 0 ? fought : Player().mapID);
  const char* kind = IsInImmortalWorld() ? "cloud-arena" : "arena";
  const float top = -replay.Object().GetPlacement().position.y;
  const float percent = isLogTall ? 100 * shrunkScale : 100;
  Object().Get<Picture>()->SetName(
      fmt::format("{} {:.0f} {:.0f} {}", kind, top, percent, map ? map->name : ""));
}

void CombatPanel::OnChanggeUIBtnClick() {
  isUIShowChat = !isUIShowChat;
  changgeUIBtn.SetText(isUIShowChat ? "切换战斗" : "切换聊天");
  UpdateShowXianJieOrRenJianForChange();
}

void CombatPanel::OnzhiyinBtnClick() {
  HelpPanel::Instance().Show("游戏指引", "youxizhiyin", "帮助", 850);
}

void CombatPanel::OngonglveBtnClick() {
  HelpPanel::Instance().Show("玩家攻略", "youxigonglve", "帮助", 850);
}

void CombatPanel::OnChatBtnClick() {
  Model().CTosUpdateYeWaiBossInfo(BossesFor::OwnPage, Tables().yewaiBossIDList);
}

void CombatPanel::OnTongXinSuoClick() {
  Model().CTosOnGetTongXinSuoData(Player().mapID);
}

void CombatPanel::OnTansuoInfoBtnClick() {
  if (Player().maxMapID < firstMapWithWorld)
    return MessageManger::Show("通关地图20-传送阵解锁探索地图！");
  const WorldMapData* world = Tables().worldMapDatas.Find(Player().newworldID);
  const bool isImmortal = IsInImmortalWorld();
  const bool isAtHome = world && (isImmortal ? world->xianfanFlag == 1 : world->id == mortalWorld);
  if (isAtHome) return MyLauncher::Show("WorldMapPanel");
  // He has visited the ink pool or the temple fair. The reply shows the map of his own world.
  const int home = isImmortal ? firstImmortalWorld : mortalWorld;
  Model().CTosCastleNpcOP(PeopleOp::ChangeWorld, {PeopleOp::ferryman, home}, {});
}

// Asks whether to leave the far map, to which a charm or a task of the sect has brought the player.
void CombatPanel::OnLeaveMapBtnClick() {
  if (Player().chuansongMapID == practiceCliff)
    return SureDialoguePanel::Show(
        "离开", "确定离开吗？离开后需要重新获取传送符方能来到此地！",
        {this, [] { Model().CTosChangeChuanSongMap(/*chuansongMapID=*/0); }});
  SureDialoguePanel::Show("结束事务",
                          "确定离开当前传送地图吗？离开该传送地图后，当前的事务将会自动结束！",
                          {this, [] { Model().CTosCancelMenPaiShiWu(); }});
}
