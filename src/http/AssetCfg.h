#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A resource file of the game. The update downloads it if the file on the device is different.
struct AssetCfg {
  std::string key;   // its path below the resource folder
  std::string hash;  // MD5 with capital letters
  uint32_t size = 0;
  bool preload = false;
};

// The list of all resource files, which is saved in a text file named "files".
struct AssetList {
  std::string version;
  std::vector<AssetCfg> files;

  // Logs and leaves out damaged lines, and files that would lie outside the resource folder.
  static AssetList Read(std::string_view text);
  std::string Text() const;
};

// Returns the path of the writable resource folder, with a "/" at its end.
std::string RawFolder();
