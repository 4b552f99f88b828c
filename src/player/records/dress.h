#pragma once

struct ChenghaoData;
struct ShizhuangData;

namespace GameServerMessage {
struct DressInfo;
}

// A title (chenghao) that the player can wear. Most titles increase some of his stats.
struct ChenghaoItem {
  int id = 0;
  bool isActive = false, isDressd = false;
  int activeTime = 0;
  const ChenghaoData* chenghaoData = nullptr;
  void SetData(const GameServerMessage::DressInfo& d);
};

// Returns whether the player has earned this title and may wear it now.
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
