#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Zelph {

// The game's publisher has his own build of the client for phones. It contains a library, for
// example to log the player in. This class calls the library's functions. In other builds it does
// nothing.
class Platforms {
 public:
  using Arguments = std::vector<std::string>;

  static inline std::function<void(const std::string& methodName, const Arguments& args)> device;

  static void UnityCallJava(const std::string& methodName, const Arguments& args = {}) {
    if (device) device(methodName, args);
  }
};

}  // namespace Zelph
