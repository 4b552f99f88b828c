#pragma once

struct ChenghaoData;
struct ShizhuangData;

namespace GameServerMessage {
struct DressInfo;
}

// A title of the player.
struct ChenghaoItem {
  int id = 0;
  bool isActive = false, isDressd = false;
  int activeTime = 0;
  const ChenghaoData* chenghaoData = nullptr;
  void SetData(const GameServerMessage::DressInfo& d);
};

// Returns whether the player has this title and it is active.
bool HasTitle(int id);

// A costume (shizhuang) of the player, which changes his pictures.
struct ShizhuangItem {
  static constexpr int standard = 101;  // the default look

  int id = 0;
  bool isActive = false, isDressd = false;
  int activeTime = 0;
  const ShizhuangData* shizhuangData = nullptr;
  void SetData(const GameServerMessage::DressInfo& d);
};
