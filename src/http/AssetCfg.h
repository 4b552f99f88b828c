#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// One file of the resources.
struct AssetCfg {
  std::string key;   // its path below the resource folder
  std::string hash;  // MD5 in large letters
  uint32_t size = 0;
  bool preload = false;
};

// The list of all resources: the file "files" of the package, the device and the resource server.
struct AssetList {
  std::string version;
  std::vector<AssetCfg> files;

  // Leaves out lines that aren't rows, and keys that lead out of the folder, and logs them.
  static AssetList Read(std::string_view text);
  std::string Text() const;
};

// The writable resource folder, with a "/" at its end. Tables are read from its folder "cb".
std::string RawFolder();
