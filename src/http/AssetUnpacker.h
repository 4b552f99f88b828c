#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

namespace Drell {

// Copies the shipped data into the writable folder, once after the installation.
class AssetUnpacker final : public Component {
 public:
  // Nothing when it is at work already. The progress is a file's name, if any, and a part of 1.
  static void Start(SceneObject& go, Callback<const std::string&, float> onProgress,
                    Callback<> onFinish);
};

}  // namespace Drell
