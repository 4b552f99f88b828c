/*
 * Fills the rows in lists of bosses and picks the bosses for them. KnownBosses gathers the ids
 * whose state StateOfBoss can find, and ChosenOf keeps the selection within such a list. Each
 * SetInfo then sets the name, the frame and the head of its row.
 */
#include "features/bosses/bossrow.h"

#include "config/boss.h"
#include "player/records/dungeonrecords.h"
#include "protocol/marriage.h"
#include "ui/BossCard.h"
#include "ui/screen.h"

void SelfBossMenuToggleItemUI::SetInfo(const BossItem& item, bool isChosen, bool isInReach) {
  NameText.SetText(LevelAndName(*item.bossData));
  ShowFrame(isChosen);
  ShowHead(item.bossData->name, /*isKilled=*/item.leftHp <= 0, isInReach);
}

void SelfBossMenuToggleItemUI::ShowFrame(bool isChosen) const {
  frame.SetActive(isChosen);
  frame.SetPicture("chosen-frame");
}

// This reuses the image of the golden frame, so on the chosen row it would replace the mark of the
// choice.
void SelfBossMenuToggleItemUI::ShowWarmRim() const {
  frame.SetActive(true);
  frame.SetPicture("warm-rim");
}

// Shows the boss in front of his land, which is in the shade while the player can't fight him. The
// boss himself keeps his colours until he is killed.
void SelfBossMenuToggleItemUI::ShowHead(const std::string& boss, bool isKilled,
                                        bool isInReach) const {
  const bool canBeFought = isInReach && !isKilled;
  lair.SetPicture((canBeFought ? "boss-row " : "shaded-boss-row ") + boss);
  head.SetPicture((isKilled ? "shaded-boss-in-row " : "boss-in-row ") + boss);
  // A killed boss shows the kill mark instead of the lock, even if he is out of reach.
  lock.SetActive(!isInReach && !isKilled);
  KillTips.SetActive(isKilled);
}

void SelfFuQiBossMenuToggleItemUI::SetInfo(const BossData& boss,
                                           const GameServerMessage::TongXinSuoBossInfo& info,
                                           bool isChosen, bool isInReach) {
  NameText.SetText("{}级 {}", boss.lv, boss.name);
  ShowFrame(isChosen);
  ShowHead(boss.name, /*isKilled=*/info.bossLeftHp < 1, isInReach);
}

const BossItem* StateOfBoss(int id) {
  const auto found = Player().bossItem.find(id);
  // An entry without bossData counts as unknown, so callers can dereference bossData in any result
  // that isn't null.
  const bool isKnown = found != Player().bossItem.end() && found->second->bossData;
  return isKnown ? found->second.get() : nullptr;
}

std::vector<int> KnownBosses(BossType type) {
  std::vector<int> ids;
  for (const auto [id, row] : Tables().bossData)
    if (row->type == type && StateOfBoss(id)) ids.push_back(id);
  return ids;
}

// With ids 3 and 5, a choice of 9 becomes 3; with an empty list it stays 9.
int ChosenOf(const std::vector<int>& ids, int chosen) {
  return ids.empty() || std::ranges::count(ids, chosen) > 0 ? chosen : ids.front();
}
