#pragma once

#include <string>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "http/AssetCfg.h"

namespace Drell {

// Copies the shipped data into the resource folder when the game starts for the first time.
class AssetUnpacker final : public Component {
 public:
  using Progress = Callback<const std::string& /*file, if any*/, float /*of 1*/>;
  // Does nothing if the data is already being copied.
  static void Start(SceneObject& go, Progress onProgress, Callback<> onFinish);

 private:
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void Unpack(const AssetCfg& file);
  void Finish();

  static inline Ref<AssetUnpacker> _inst;
  Progress onProgress;
  Callback<> onFinish;
  AssetList list, unpacked;
  size_t next = 0;
  int64_t mTotalSize = 0, mUnpackedSize = 0;
};

}  // namespace Drell
