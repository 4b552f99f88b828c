#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// An entry in the list of resource files. The update compares it with the file on the device.
struct AssetCfg {
  std::string key;   // its path below the resource folder
  std::string hash;  // MD5 with capital letters
  uint32_t size = 0;
  bool preload = false;
};

// The list of all resource files. It is a text file named "files", which exists in the shipped
// package, on the device and on the resource server.
struct AssetList {
  std::string version;
  std::vector<AssetCfg> files;

  // Logs and leaves out damaged lines, and files that would lie outside the resource folder.
  static AssetList Read(std::string_view text);
  std::string Text() const;
};

// Returns the path of the writable resource folder, with a "/" at its end. The tables are in its
// folder "cb".
std::string RawFolder();
