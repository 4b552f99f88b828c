#include "features/bosses/bossrow.h"

#include "config/boss.h"
#include "player/records/dungeonrecords.h"
#include "protocol/marriage.h"
#include "ui/BossCard.h"
#include "ui/screen.h"

void SelfBossMenuToggleItemUI::SetInfo(const BossItem& item, bool isChosen) {
  Show(LevelAndName(*item.bossData), item.leftHp <= 0, isChosen);
}

void SelfBossMenuToggleItemUI::Show(const std::string& name, bool isKilled, bool isChosen) const {
  NameText.SetText(name);
  head.SetPicture("boss-in-row " + name);
  head.SetActive(!isKilled);
  KillTips.SetActive(isKilled);
  chosen.SetActive(isChosen);
}

void SelfFuQiBossMenuToggleItemUI::SetInfo(const BossData& boss,
                                           const GameServerMessage::TongXinSuoBossInfo& info,
                                           bool isChosen) {
  Show(fmt::format("{}级 {}", boss.lv, boss.name), info.bossLeftHp < 1, isChosen);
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
