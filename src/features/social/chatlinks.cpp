#include "features/social/chatlinks.h"

#include <charconv>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/ruinsrows.h"
#include "config/worldmap.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/bosses/tuijian.h"
#include "features/mainscreen/DoufaPanel.h"
#include "features/mainscreen/HomePanel.h"
#include "features/social/chats.h"
#include "features/teams/teams.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns line.systemParams as numbers, or an empty list if one of them isn't a number.
std::vector<int64_t> Numbers(const TocTextInfos& line) {
  std::vector<int64_t> numbers;
  for (const std::string& text : line.systemParams) {
    int64_t& number = numbers.emplace_back();  // stays 0 if the text's number is too large
    const char* end = text.data() + text.size();
    if (text.empty() || std::from_chars(text.data(), end, number).ptr != end) return {};
  }
  return numbers;
}

// Returns whether the player's realm is high enough for a place on the map. If not, shows a toast.
bool CheckRealmFor(int castleID) {
  if (castleID < 1 || !Player().CheckMapCastleInfoContain(castleID)) return true;
  const auto* castle = Tables().castleData.Find(castleID);
  return !castle || Player().jingjieLevel >= castle->jingjieLv || Refuse("境界不足");
}

// Applies to join a team for the ruins, or withdraws the player's application. If he has outgrown
// the ruins, he can do neither. Then the application expires at the end of the sign-up.
void AskForRuins(int team, int id) {
  const auto* ruins = Tables().yiJiTanXianDatas.Find(id);
  if (!ruins || !CheckRealmFor(ruins->castleID)) return;
  if (Player().jingjieLevel < ruins->jingjie) return MessageManger::Show("境界不足");
  if (Player().jingjieLevel > ruins->jingjieMax) return MessageManger::Show("已经超过可挑战境界");
  const bool hasAsked = std::ranges::count(Player().YiJiShenQingList, team) > 0;
  AskRuinsTeam(hasAsked ? RuinsOp::Withdraw : RuinsOp::Apply, team, id);
}

// Joins a team that looks for members in the chat. `numbers` comes with its message: the team, its
// dungeon or ruins, 1 if all servers can join, and a value of TeamFor. The last two may be missing.
void JoinTeam(const std::vector<int64_t>& numbers) {
  if (numbers.size() < 2 || !IsFreeForTeam()) return;
  if (Model().isFightingDuorenFuben) return MessageManger::Show("副本战斗中无法加入队伍");
  const int team = int(numbers[0]), place = int(numbers[1]);
  const bool isOpenToAll = numbers.size() > 2 && numbers[2] == 1;
  const bool isForRuins = numbers.size() > 3 && numbers[3] == TeamFor::Ruins;
  if (isForRuins) return AskForRuins(team, place);
  const auto* dungeon = Tables().fubendata.Find(place);
  const auto* map = dungeon ? Tables().mapData.Find(dungeon->mapid) : nullptr;
  if (!map || !CheckRealmFor(map->castleID)) return;
  Model().CTosMultipleInstanceTeamOp(team, place, Player().actorID, VQTeamOpTYPE_ENTER,
                                     /*rootName=*/"", /*psw=*/"", isOpenToAll, /*strParam=*/"",
                                     /*iParam=*/0, TeamFor::Dungeon);
}

// Opens the search for bosses and fills in this boss. The player has to start the search himself.
void FindBoss(const std::vector<int64_t>& numbers) {
  if (numbers.size() != 2) return;
  MenuBtn::OnHomeBtnClick();
  HomePanel::Instance().OnDoufaBtnClick();
  DoufaPanel::Instance().OnyuanzhuMenuBtnClick();
  ChooseHelpBoss(fmt::format("{}_{}", numbers[0], numbers[1]));
}

// Accepts an invitation to gaze at the stars. `numbers` contains its id and type, the server and id
// of its sender, and which stars he wants to see. Older clients leave out the last number.
void GazeAtStars(const TocTextInfos& line, const std::vector<int64_t>& numbers) {
  if (numbers.size() != 4 && numbers.size() != 5) return;
  const std::string inviter = fmt::format("{}_{}", numbers[2], numbers[3]);
  if (inviter == Player().actorKey()) return;  // he can't accept his own invitation
  const int id = int(numbers[0]), type = int(numbers[1]);
  const int stars = numbers.size() > 4 ? int(numbers[4]) : 0;
  constexpr int sex = 0;  // the server knows the player's sex
  Model().CTosResponseInviteGuanXing(id, type, Player().actorKey(), inviter, Player().playerName,
                                     ToolManager::GetUTF8Str(line.sendActorName), sex,
                                     /*agree=*/true, stars);
}

}  // namespace

// The player has tapped the link in a chat message. Its type says what the link does.
void FollowLink(const TocTextInfos& line) {
  const std::vector<int64_t> numbers = Numbers(line);
  switch (line.systemType) {
    case ChatLine::TeamCall:
      return JoinTeam(numbers);
    case ChatLine::BossCall:
      return FindBoss(numbers);
    case ChatLine::ItemLink:  // the last of three numbers is the item's index in its owner's bags
      if (numbers.size() == 3) Model().CTosViewOtherEquipInfo(numbers[2]);
      return;
    case ChatLine::StarsCall:
      return GazeAtStars(line, numbers);
  }
}
