#include "Engine/Platform/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <system_error>

namespace engine {
namespace {

bool Synchronize(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return false;
  const bool isDone = fsync(file) == 0;
  close(file);
  return isDone;
}

}  // namespace

bool WriteFile(const std::string& path, std::string_view text) {
  const std::string folder = std::filesystem::path(path).parent_path().string();
  std::error_code none;
  if (!folder.empty()) std::filesystem::create_directories(folder, none);
  // A new file takes the old one's place in one go, so that there is a whole one at any moment.
  const std::string draft = path + ".new";
  std::ofstream stream(draft, std::ios::binary);
  stream << text;
  stream.close();
  if (!stream || !Synchronize(draft) || std::rename(draft.c_str(), path.c_str()) != 0) return false;
  Synchronize(folder.empty() ? "." : folder);  // it remembers the file's new name only once it is written itself
  return true;
}

}  // namespace engine
