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

// Increases a character's stats by the player's bonuses from copybooks, in which he completes
// Chinese characters. Some of them are only for his partners.
void AddCopybooks(const CsvManager& tables, const Player& player, bool isMainCharacter,
                  BattleProperty& stats) {
  for (const TianshuqitanInfo& book : player.Of<TocUpdateTianshuqitanInfo>().infos) {
    const TianShuQiTanData* page = tables.tianshuqitanData.Find(book.id);
    const bool hasBonus = page && book.value >= pointsOfCopybook;
    if (!hasBonus || (isMainCharacter && !IsForWholeParty(*page))) continue;
    for (size_t i = 0; i < std::min(page->proTypeArr.size(), page->proNumArr.size()); ++i) {
      const BattleInfoType stat = ToolManager::ProType(page->proTypeArr[i]);
      const float share = float(CopybookRate(*page, book.value) * page->proNumArr[i]) / 1000;
      stats.ChangeCharacterPro(stat, int(share * stats.GetCharacterProValue(stat)));
    }
  }
}

namespace {

// Gives a new player all copybooks and, if he isn't a beginner, some items to fill them.
void GiveCopybooks(const CsvManager& tables, Player& player, Progress progress) {
  constexpr int32_t itemsForEach = 5, pointsAtEnd = 8;
  auto& books = player.Of<TocUpdateTianshuqitanInfo>().infos;
  for (const auto [id, page] : tables.tianshuqitanData) {
    books.push_back({.id = id});
    if (progress != Progress::Beginner) EnsureAtLeast(player, page->costID, itemsForEach);
  }
  if (progress == Progress::End && !books.empty()) books[0].value = pointsAtEnd;
}

// The player uses up items to light the next point of a copybook. Each completed Chinese character
// makes his characters stronger.
void LightPoint(Visit& visit, const TosTianshuqitanOp& ask, TocTianshuqitanOp&) {
  TianshuqitanInfo& book = Find(visit.player.Of<TocUpdateTianshuqitanInfo>().infos,
                                &TianshuqitanInfo::id, ask.value, RET_FAIL);
  const TianShuQiTanData& page = visit.server.tables.tianshuqitanData[book.id];
  if (book.value >= PointsOf(page)) throw Refusal{RET_FAIL};
  visit.Take(page.costID, page.costNum);
  ++book.value;
  visit.Push(TocUpdateTianshuqitanInfo{.infos = {book}});
  const bool isCharacterComplete = book.value % pointsOfCopybook == 0;
  if (!isCharacterComplete) return;
  for (const CharTotalData& character : visit.player.chars) visit.PushStats(character);
}

}  // namespace

// Registers all that the server does about copybooks.
void AnswerCopybooks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    GiveCopybooks(server.tables, player, progress);
  });
  server.AtLogin([](Visit& visit) { visit.Push(visit.player.Of<TocUpdateTianshuqitanInfo>()); });
  server.On(&TosTianshuqitanOp::opType, CopybookOp::LightOne, LightPoint);
}
