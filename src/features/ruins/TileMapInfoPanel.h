#pragma once

#include <optional>

#include "battle/CombatInfo.h"
#include "engine/Component.h"
#include "features/ruins/ruins.h"

namespace GameServerMessage {
struct FightHpInfo;
struct TocFightTileMapMonster;
}  // namespace GameServerMessage

// Keeps the state of all cells in a ruin, and replays the fights there.
class TileMapInfoPanel final : public Component {
 public:
  static inline Ref<TileMapInfoPanel> _instance;
  using Cells = std::map<Cell, TileInfoData>;

  void Init(int floor);
  void Forget(int floor) { floors.erase(floor); }
  const Cells& Objects() const { return floors.at(current).objects; }
  // Both return the object on the cell, or nullptr if there is none. At ignores objects that the
  // player has already explored, such as an empty chest, but SeenAt returns them too.
  const TileInfoData* At(Cell cell) const;
  const TileInfoData* SeenAt(Cell cell) const;
  // Call this when the player has explored the cell. Only some objects stay then, such as traps.
  void Finish(Cell cell);
  std::vector<int32_t> RemoveTileInfo(Cell cell);  // returns the ids of the object's events

  // Triggers those of the events that wait for `condition`, for example for a monster's death.
  void DealEventDataType(DitionType condition, const std::vector<int32_t>& events);
  void NpcEvent(const std::vector<int32_t>& events);
  void SetMonsterEffect(int tile, const std::vector<GameServerMessage::FightHpInfo>& left);
  std::optional<TileMonster> GetMonsterInfo(Cell cell) const;

  void Show(const GameServerMessage::TocFightTileMapMonster& fought);
  bool GetIsFighting() const { return fightStart; }

 private:
  struct Floor {
    Cells objects;
    std::map<Cell, TileMonster> monsters;
  };

  void BeforeCreate() override { _instance = this; }
  void OnFrame(float seconds) override;
  bool CarryOut(const EventData& event);
  bool RemoveChest();
  bool Teleport(const EventData& event);
  void AddThing(const EventData& event);
  void RemoveThing(const EventData& event);
  void DmagedShow(const RoundInfo& info) const;
  void DealCombatFinishStr() const;
  void LogMonsters() const;
  void EndFight();

  std::map<int, Floor> floors;  // all floors of this visit, by their ids
  int current = 0;
  CombatInfo combatInfo;
  std::vector<std::string> gains;  // the rewards of the fight, as lines for the log
  int tileDataID = 0;
  bool fightStart = false;
  size_t index = 0;
  float timer = 0;
};
