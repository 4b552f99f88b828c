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

// Whether the player has that title, and it is active.
bool HasTitle(int id);

// A fashion of the player.
struct ShizhuangItem {
  static constexpr int standard = 101;  // the default look; its pictures follow the sex

  int id = 0;
  bool isActive = false, isDressd = false;
  int activeTime = 0;
  const ShizhuangData* shizhuangData = nullptr;
  void SetData(const GameServerMessage::DressInfo& d);
};
