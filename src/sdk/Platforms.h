#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Zelph {

// Calls the publisher's code on a phone. On the desktop nothing happens.
class Platforms {
 public:
  using Arguments = std::vector<std::string>;

  // Calls a function of the publisher's code. Empty on the desktop.
  static inline std::function<void(const std::string& methodName, const Arguments& args)> device;

  static void UnityCallJava(const std::string& methodName, const Arguments& args = {}) {
    if (device) device(methodName, args);
  }
};

}  // namespace Zelph
