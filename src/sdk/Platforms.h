#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Zelph {

// Calls the publisher's code on the device.
class Platforms {
 public:
  using Arguments = std::vector<std::string>;

  // Runs a function of that code. It is empty on the desktop, which has no such code.
  static inline std::function<void(const std::string& methodName, const Arguments& args)> device;

  static void UnityCallJava(const std::string& methodName, const Arguments& args = {}) {
    if (device) device(methodName, args);
  }
};

}  // namespace Zelph
