#include "config/copybooks.h"

#include "config/csvmanager.h"
#include "core/ToolManager.h"
#include "player/records/BattleProperty.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "sandbox/festivals/festivals.h"
#include "sandbox/newplayers.h"

using namespace GameServerMessage;
using namespace QuorinProto;

// Increases a character's stats by the bonuses for the player's completed copybooks. Some pages of
// copybooks strengthen only his partners. If several pages raise the same stat, they multiply.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isMainCharacter,
                  BattleProperty& stats) {
  for (const TianshuqitanInfo& progress : player.Of<TocUpdateTianshuqitanInfo>().infos) {
    const TianShuQiTanData* page = tables.tianshuqitanData.Find(progress.id);
    const bool hasBonus = page && progress.value >= pointsOfCopybook;
    if (!hasBonus || (isMainCharacter && !IsForWholeParty(*page))) continue;
    const int32_t percent = CopybookRate(*page, progress.value);
    for (size_t i = 0; i < std::min(page->proTypeArr.size(), page->proNumArr.size()); ++i) {
      const BattleInfoType stat = ToolManager::ProType(page->proTypeArr[i]);
      const int32_t tenths = page->proNumArr[i];  // the stat gets so many tenths of `percent`
      const float share = float(percent * tenths) / (100 * 10);
      stats.ChangeCharacterPro(stat, int(share * stats.GetCharacterProValue(stat)));
    }
  }
}

namespace {

// Gives a new player all pages of copybooks and, if he isn't a beginner, some items to fill them.
void GivePages(const CsvManager& tables, Player& player, Progress progress) {
  constexpr int32_t itemsPerPage = 5;
  auto& pages = player.Of<TocUpdateTianshuqitanInfo>().infos;
  for (const auto [id, page] : tables.tianshuqitanData) {
    pages.push_back({.id = id});
    if (progress != Progress::Beginner) EnsureAtLeast(player, page->costID, itemsPerPage);
  }
  // Somebody who starts near the end can complete his first copybook at once: it lacks two points.
  if (progress == Progress::End && !pages.empty()) pages[0].value = pointsOfCopybook - 2;
}

// The player uses up items to light the next point on a page. A page has several copybooks, each
// with one Chinese character. Every completed copybook strengthens the player's party.
void LightPoint(Visit& visit, const TosTianshuqitanOp& ask, TocTianshuqitanOp&) {
  TianshuqitanInfo& progress = Find(visit.player.Of<TocUpdateTianshuqitanInfo>().infos,
                                    &TianshuqitanInfo::id, ask.value, RET_FAIL);
  const TianShuQiTanData& page = visit.server.tables.tianshuqitanData[progress.id];
  if (progress.value >= PointsOf(page)) throw Refusal{RET_FAIL};
  visit.Take(page.costID, page.costNum);
  ++progress.value;
  visit.Push(TocUpdateTianshuqitanInfo{.infos = {progress}});
  const bool isCopybookComplete = progress.value % pointsOfCopybook == 0;
  if (!isCopybookComplete) return;
  for (const CharTotalData& character : visit.player.chars) visit.PushStats(character);
}

}  // namespace

// Registers all that the server does about copybooks.
void AnswerCopybooks(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress progress) { GivePages(server.tables, player, progress); });
  server.AtLogin([](Visit& visit) { visit.Push(visit.player.Of<TocUpdateTianshuqitanInfo>()); });
  server.On(&TosTianshuqitanOp::opType, CopybookOp::LightOne, LightPoint);
}
