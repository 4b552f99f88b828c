#include "features/bosses/bossrow.h"

#include "config/boss.h"
#include "player/records/dungeonrecords.h"
#include "protocol/marriage.h"
#include "ui/BossCard.h"
#include "ui/screen.h"

void SelfBossMenuToggleItemUI::SetInfo(const BossItem& item, bool isChosen, bool isInReach) {
  NameText.SetText(LevelAndName(*item.bossData));
  const bool isKilled = item.leftHp <= 0;
  ShowHead(item.bossData->name, isKilled, isInReach);
  chosen.SetActive(isChosen);
}

// Shows the boss in front of his land. Both are grey if the player can't fight him now.
void SelfBossMenuToggleItemUI::ShowHead(const std::string& boss, bool isKilled,
                                        bool isInReach) const {
  const std::string grey = isKilled || !isInReach ? "grey " : "";
  lair.SetPicture(grey + "boss-row " + boss);
  head.SetPicture(grey + "boss-in-row " + boss);
  NameText.Object().SetAlpha(grey.empty() ? 1 : 0.8f);
  KillTips.SetActive(isKilled);
}

void SelfFuQiBossMenuToggleItemUI::SetInfo(const BossData& boss,
                                           const GameServerMessage::TongXinSuoBossInfo& info,
                                           bool isChosen, bool isInReach) {
  NameText.SetText("{}级 {}", boss.lv, boss.name);
  ShowHead(boss.name, /*isKilled=*/info.bossLeftHp < 1, isInReach);
  chosen.SetActive(isChosen);
}

const BossItem* StateOfBoss(int id) {
  const auto found = Player().bossItem.find(id);
  const bool isKnown = found != Player().bossItem.end() && found->second->bossData;
  return isKnown ? found->second.get() : nullptr;
}

std::vector<int> KnownBosses(BossType type) {
  std::vector<int> ids;
  for (const auto [id, row] : Tables().bossData)
    if (row->type == type && StateOfBoss(id)) ids.push_back(id);
  return ids;
}

int ChosenOf(const std::vector<int>& ids, int chosen) {
  return ids.empty() || std::ranges::count(ids, chosen) > 0 ? chosen : ids.front();
}
