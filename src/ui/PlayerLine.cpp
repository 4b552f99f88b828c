#include "ui/PlayerLine.h"

#include "config/cultivationrows.h"
#include "config/menpai.h"
#include "config/vip.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/terms.h"
#include "protocol/friends.h"
#include "rules/quality.h"
#include "rules/realms.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

namespace {

constexpr int firstVip = 2;  // everybody has the first level, so it gets no badge

std::string NameOf(const OtherPlayer& other) {
  const int server = ToolManager::GetServerID(other.actorKey);
  const std::string from =
      server ? TextManager::SetColor(fmt::format("s{}.", server), ColorMySelf::Green) : "";
  const std::string level = other.level > 0 ? fmt::format("{}级 ", other.level) : "";
  return level + from + PlayerName(other.name);
}

// Returns a player's sect and realm of cultivation, such as 青云门（金丹一层修士）.
std::string SectOf(const OtherPlayer& other) {
  const MenpaiData* sect = Tables().menpaiData.Find(other.sect);
  const JingJieData* realm = Tables().jingJieData.Find(other.realm);
  const std::string rank = sect ? "修士" : "";
  const std::string name = sect ? sect->name : "散修";
  return realm ? fmt::format("{}（{}{}）", name, realm->name, rank) : name + rank;
}

}  // namespace

void PlayerLine::Clear() {
  actorID = 0;
  SetAllActive({&vip, &chivalry, &frame}, false);
  for (int number : {1, 2}) buttons[number].SetActive(false);
  SetSubtitle("");
  SetNote("");
}

// Shows another player. Only players with a membership or chivalry have a badge for it.
void PlayerLine::Show(const OtherPlayer& other) {
  Clear();
  actorID = other.actorID;
  icon.SetPicture("head " + Player().GetSexIndexIconName(other.costume, other.sex));
  frame.SetActive(other.realm > lastMortalRealm);
  frame.SetPicture(ToolManager::GetXianFlagKuang(other.realm, /*sanxianLv=*/0));
  nameText.SetText(NameOf(other));
  SetSubtitle(SectOf(other));
  if (other.vip >= firstVip) {
    const VipData* row = Tables().vipData.Find(std::min(other.vip, Tables().maxVipLevel));
    vip.SetActive(row);
    vipText.SetText(row ? row->name : "");
  }
  if (const XiayiData* row = Tables().xiayiData.Find(other.chivalry)) {
    chivalry.SetActive(other.chivalry > 0);
    chivalry.SetItem(row->name, Quality::Orange);
  }
}

// Shows a friend of the player, whom the server describes in another form than other players.
void PlayerLine::ShowFriend(const GameServerMessage::FriendInfo& info) {
  Show({.actorID = info.actorID,
        .name = info.name,
        .level = info.lv,
        .sex = info.sex,
        .costume = info.shizhuangID,
        .realm = info.jingjielv,
        .sect = info.menpaiid,
        .vip = info.viplevel,
        .chivalry = info.xiayilv});
}

void PlayerLine::ShowVacant(const std::string& text) {
  Clear();
  icon.SetPicture("slot hero");
  nameText.SetText(text);
}

void PlayerLine::SetButton(int number, const std::string& caption, Callback<> onTap, bool isReady) {
  buttons[number].SetActive(true);
  buttons[number].SetReady(isReady);
  buttons[number].SetText(caption);
  taps.at(number - 1) = std::move(onTap);
}

// Requests the profile of this player, which then opens.
void PlayerLine::OnTap() {
  constexpr int profile = 1;  // the page that the reply opens
  if (actorID < 1) return;
  // With this id, the client can offer to remove a friend whose character was deleted.
  const int friendID = Player().friendInfoDic.contains(actorID) ? actorID : 0;
  Model().CTosViewOtherInfo(actorID, profile, friendID).ShowWait();
}
