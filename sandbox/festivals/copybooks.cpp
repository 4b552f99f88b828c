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

void AddCopybooks(const CsvManager& tables, const Player& player, bool isHero,
                  BattleProperty& stats) {
  for (const TianshuqitanInfo& book : player.Of<TocUpdateTianshuqitanInfo>().infos) {
    const TianShuQiTanData* page = tables.tianshuqitanData.Find(book.id);
    if (!page || book.value < pointsOfCopybook || (isHero && !IsForWholeParty(*page))) continue;
    for (size_t i = 0; i < std::min(page->proTypeArr.size(), page->proNumArr.size()); ++i) {
      const BattleInfoType stat = ToolManager::ProType(page->proTypeArr[i]);
      const float share = float(CopybookRate(*page, book.value) * page->proNumArr[i]) / 1000;
      stats.ChangeCharacterPro(stat, int(share * stats.GetCharacterProValue(stat)));
    }
  }
}

void AnswerCopybooks(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&tables](Player& player, Progress progress) {
    constexpr int32_t begun = 8, copies = 5;
    auto& books = player.Of<TocUpdateTianshuqitanInfo>().infos;
    for (const auto [id, page] : tables.tianshuqitanData) {
      books.push_back({.id = id});
      if (progress != Progress::Beginner) Bring(player, page->costID, copies);
    }
    if (progress == Progress::End && !books.empty()) books[0].value = begun;
  });
  server.AtLogin([](Visit& visit) { visit.Push(visit.player.Of<TocUpdateTianshuqitanInfo>()); });
  server.On(&TosTianshuqitanOp::opType, CopybookOp::LightOne,
            [&tables](Visit& visit, const TosTianshuqitanOp& ask, TocTianshuqitanOp&) {
              TianshuqitanInfo& book = Find(visit.player.Of<TocUpdateTianshuqitanInfo>().infos,
                                            &TianshuqitanInfo::id, ask.value, RET_FAIL);
              const TianShuQiTanData& page = tables.tianshuqitanData[book.id];
              if (book.value >= PointsOf(page)) throw Refusal{RET_FAIL};
              visit.Take(page.costID, page.costNum);
              ++book.value;
              visit.Push(TocUpdateTianshuqitanInfo{.infos = {book}});
              if (book.value % pointsOfCopybook == 0)
                for (const CharTotalData& character : visit.player.chars)
                  visit.PushStats(character);
            });
}
