/*
 * Turns each message to the party into one line of the log, headed by its sender's name, and
 * signals when the line arrives unseen.
 */
#include "features/combat/TeamShow.h"

#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "protocol/welfare.h"
#include "ui/screen.h"

void TeamShow::AddShow(const GameServerMessage::TocTextInfos& info) {
  const PlayerInfoForSocket& player = Player();
  if (player.heiMingDanInfoDic.contains(info.sendActorID)) return;
  const std::string content = TextManager::GetColorTocTextInfos(info);
  // Text that comes back unchanged counts as a player's and passes through PlainText below, as
  // names do; other text is added as it is.
  const bool isWritten = content == std::string(info.content);  // by a player, not by the game
  const bool isOwn = !info.bIsNpc && info.sendActorID == player.actorID;
  std::string name = PlainText(ToolManager::GetUTF8Str(info.sendActorName));
  if (!name.empty())
    name = TextManager::SetColor("[" + name + "]",
                                 isOwn ? ColorMySelf::Battle_Yellow : ColorMySelf::SkyBlue);
  lines.Add(name + (isWritten ? PlainText(ToolManager::GetUTF8Str(content)) : content));
  if (!Object().IsActiveInTree()) unseen();
}
