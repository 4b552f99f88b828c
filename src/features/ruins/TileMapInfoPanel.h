#pragma once

#include <optional>

#include "battle/CombatInfo.h"
#include "engine/Component.h"
#include "features/ruins/ruins.h"

namespace GameServerMessage {
struct FightHpInfo;
struct TocFightTileMapMonster;
}  // namespace GameServerMessage

// The cells of a ruin as the client knows them, and the replay of the fight there.
class TileMapInfoPanel final : public Component {
 public:
  static inline Ref<TileMapInfoPanel> _instance;
  using Cells = std::map<Cell, TileInfoData>;

  // Opens another floor. Its cells are as the player has left them, or as the server has told them.
  void Init(int floor);
  void Forget(int floor) { floors.erase(floor); }
  const Cells& Waiting() const { return floors.at(current).waiting; }
  const TileInfoData* At(Cell cell) const;
  // Returns what is on the cell, like At, but also what was explored and can still be seen.
  const TileInfoData* SeenAt(Cell cell) const;
  // Marks what is on the cell as explored, and removes it unless it can still be seen.
  void Finish(Cell cell);
  // Removes what is on the cell. Returns the events that follow.
  std::vector<int32_t> RemoveTileInfo(Cell cell);

  // Carries out those events that have this condition.
  void DealEventDataType(DitionType condition, const std::vector<int32_t>& events);
  // Carries out events that follow from a talk or from another event. Their condition may be none,
  // a talk, a victory or an opened treasure.
  void NpcEvent(const std::vector<int32_t>& events);
  void SetMonsterEffect(int tile, const std::vector<GameServerMessage::FightHpInfo>& left);
  std::optional<TileMonster> GetMonsterInfo(Cell cell) const;

  void Show(const GameServerMessage::TocFightTileMapMonster& fought);
  bool GetIsFighting() const { return fightStart; }

 private:
  struct Floor {
    Cells waiting;
    std::map<Cell, TileMonster> monsters;
  };

  void BeforeCreate() override { _instance = this; }
  void OnFrame(float seconds) override;
  bool Carry(const EventData& event);  // returns false when the events after it must not follow
  void SummonTile(const EventData& event);
  void DmagedShow(const RoundInfo& info) const;
  void DealCombatFinishStr() const;
  void EndFight();

  std::map<int, Floor> floors;  // all floors of this visit, by their ids
  int current = 0;
  CombatInfo combatInfo;
  std::vector<std::string> gains;  // what the fight has brought, as lines for its log
  int tileDataID = 0;
  bool fightStart = false;
  size_t index = 0;
  float timer = 0;
};
