/*
 * Joins a treasure's table row with the player's own record of it. The constructor looks both up
 * once, so the object is a snapshot, from which the methods derive name, grade and ability. The
 * handler of server replies changes no such object and only gives the player feedback.
 */
#include "features/treasures/ancient.h"

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "player/itemtexts.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

using GameServerMessage::GubaoInfo;

namespace {

// Returns the highest values that this treasure can reach.
GubaoInfo GetMaxInfo(const GuBaoData& row) {
  GubaoInfo info{.id = row.gubaoID,
                 .star = Ancient::lastStar,
                 .jinhuaLv = Ancient::lastEvolution,
                 .lv = Ancient::lastLevel};
  // The star count set above is the highest, so this is the ability at full stars.
  const int ability = Ancient::AbilityAt(row, info.star);
  if (const AbilityExtraData* extra = Tables().abilityExtraDatas.Find(ability))
    info.param = extra->conditionMaxNum;  // how far the ability can grow
  return info;
}

}  // namespace

// The row must be declared before info in the class, because GetMaxInfo already reads it here.
AncientTreasure::AncientTreasure(int id) : row(Tables().guBaoDatas[id]), info(GetMaxInfo(row)) {
  const auto own = Find(Player().gubaoInfos, id);
  if (!own) return;
  // Fragments count even before activation, while info then keeps the maximum values.
  fragments = own->value;
  if (own->bActive) info = *own;
}

std::string AncientTreasure::Name() const {
  // Evolution 3 adds " +3", and 0 adds nothing.
  const std::string more = info.jinhuaLv >= 1 ? fmt::format(" +{}", info.jinhuaLv) : "";
  return TextManager::SetQualityColor(row.name + more, row.quality);
}

std::string AncientTreasure::Grade() const {
  return TextManager::SetQualityColor(ToolManager::GetGuBaoQuality(row.quality), row.quality);
}

int AncientTreasure::AbilityID() const {
  return Ancient::AbilityAt(row, info.star);
}

// Returns null if the table has no row for the ability, so callers must check.
const AbilityExtraData* AncientTreasure::Ability() const {
  return Tables().abilityExtraDatas.Find(AbilityID());
}

// Doesn't update the treasure, because the server sends its new values before this reply.
void LogicModel::STocGubaoOp(const GameServerMessage::TocGubaoOp& reply) {
  if (!reply.issuccess) return;
  const std::string& name = Tables().guBaoDatas[reply.id].name;
  switch (reply.opType) {
    case GubaoOp::Activate:
      MyLauncher::HideUi("GubaoInfoPanel");
      return MessageManger::Show(name + "激活成功");
    case GubaoOp::Evolve:
      return MessageManger::Show(name + "进化成功");
    case GubaoOp::StarUp:
      return MessageManger::Show(name + "升星成功");
    case GubaoOp::ConvertShards:
      MessageManger::Show("转化成功");
      return MessageManger::ShowInventory(reply.items);
    case GubaoOp::Devour:
      return MessageManger::Show("吞噬成功");
  }
}
