/*
 * Makes sure that folders and files exist, and empties or deletes folders.
 */
#pragma once

#include <string>

class FileUtils {
 public:
  static void EnsureFolder(const std::string& folder);
  static void EnsureFileParent(const std::string& file);
  static void EnsureFile(const std::string& file);
  /* Without `deleteSelf`, the emptied folder stays. */
  static void DeleteFolder(const std::string& folder, bool deleteSelf);
};
