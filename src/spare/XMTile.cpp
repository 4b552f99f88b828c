#include "spare/XMTile.h"

#include "core/ToolManager.h"
#include "engine/Log.h"

// Returns the picture that the tile shows while it isn't animated. If it has several, this is a
// random one, or the last one of its animation. `bSetRTS` is for tiles that are turned or mirrored.
std::optional<XMTile::TileData> XMTile::GetTileData() const {
  if (!m_RandomSprites.empty() && !m_AnimatedSprites.empty()) {
    Log::Error("动画序列帧和随机图片不能同时存在！");
    return {};
  }
  TileData data{.sprite = sprite};
  if (!m_RandomSprites.empty())
    data.sprite = m_RandomSprites[ToolManager::RandomRange(0, int(m_RandomSprites.size()))];
  else if (!m_AnimatedSprites.empty())
    data.sprite = m_AnimatedSprites.back();
  if (!bSetRTS) return data;
  data.isLocked = true;  // the values below are to be used
  data.rotation = GetRotation();
  data.xScale = flipType == FlipType::Horizon ? -1 : 1;
  data.yScale = flipType == FlipType::Vertical ? -1 : 1;
  return data;
}

// Returns the tile's animation, if it has one. Its speed is random within the tile's limits.
std::optional<XMTile::Animation> XMTile::GetTileAnimationData() const {
  if (m_AnimatedSprites.empty()) return {};
  constexpr int steps = 1000;
  const float part = static_cast<float>(ToolManager::RandomRange(0, steps + 1)) / steps;
  return Animation{.sprites = m_AnimatedSprites,
                   .speed = m_MinSpeed + (m_MaxSpeed - m_MinSpeed) * part,
                   .startTime = m_AnimationStartTime};
}
