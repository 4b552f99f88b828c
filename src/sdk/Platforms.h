#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Zelph {

// The publisher's part on the device.
class Platforms {
 public:
  using Arguments = std::vector<std::string>;

  // What it does. The desktop has none, so nothing answers there.
  static inline std::function<void(const std::string& methodName, const Arguments& args)> device;

  static void UnityCallJava(const std::string& methodName, const Arguments& args = {}) {
    if (device) device(methodName, args);
  }
};

}  // namespace Zelph
