#pragma once

#include <optional>

#include "battle/CombatInfo.h"
#include "engine/Component.h"
#include "features/ruins/ruins.h"

namespace GameServerMessage {
struct FightHpInfo;
struct TocFightTileMapMonster;
}  // namespace GameServerMessage

// What the client knows of the cells of a ruin, and the fight that is being shown there.
class TileMapInfoPanel final : public Component {
 public:
  static inline Ref<TileMapInfoPanel> _instance;
  using Cells = std::map<Cell, TileInfoData>;

  // Another floor. What waits there is as the player left it, or as the server says.
  void Init(int floor);
  void Forget(int floor) { floors.erase(floor); }
  const Cells& Waiting() const { return floors.at(current).waiting; }
  const TileInfoData* At(Cell cell) const;
  // Also what was explored and stayed there.
  const TileInfoData* SeenAt(Cell cell) const;
  void Finish(Cell cell);  // what stays there is seen from now on
  // Returns the events that follow.
  std::vector<int32_t> RemoveTileInfo(Cell cell);

  // Carries those out that have this condition.
  void DealEventDataType(DitionType condition, const std::vector<int32_t>& events);
  // The same with whatever condition they have, if it is one that follows from others.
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
  bool Carry(const EventData& event);  // false: those after it don't follow
  void SummonTile(const EventData& event);
  void DmagedShow(const RoundInfo& info) const;
  void DealCombatFinishStr() const;
  void EndFight();

  std::map<int, Floor> floors;  // of this visit
  int current = 0;
  CombatInfo combatInfo;
  std::vector<std::string> gains;  // of that fight
  int tileDataID = 0;
  bool fightStart = false;
  size_t index = 0;
  float timer = 0;
};
