#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Zelph {

// Calls the library in the publisher's own build of the client for phones, for example to log the
// player in. In other builds it does nothing.
class Platforms {
 public:
  using Arguments = std::vector<std::string>;

  static inline std::function<void(const std::string& methodName, const Arguments& args)> device;

  static void UnityCallJava(const std::string& methodName, const Arguments& args = {}) {
    if (device) device(methodName, args);
  }
};

}  // namespace Zelph
