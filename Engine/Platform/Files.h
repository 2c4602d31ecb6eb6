#pragma once

#include <string>
#include <string_view>

namespace engine {

// Writes a file outside the pack, with the folders that it needs. Whoever reads it, even after a power cut, finds
// either the whole text or what was there before. False if it can't be done; errno says why.
bool WriteFile(const std::string& path, std::string_view text);

}  // namespace engine
