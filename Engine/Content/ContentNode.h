#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Wrong content: says the file, the line, what was found and what was meant.
struct ContentError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One place in a content file: a text, a list or a map, with where it stands.
class ContentNode {
 public:
  enum class Kind { None, Text, List, Map };

  // Throws ContentError for what is no content. The file's name is only used in messages.
  static ContentNode Parse(const std::string& text, const std::string& file);
  static ContentNode Load(const std::string& path);

  Kind Kind = Kind::None;
  std::string Key;                 // what it is called in the map it stands in
  std::string Text;                // of a text
  std::vector<ContentNode> Items;  // of a list or a map, in their order; a map may name a thing twice
  const std::string* File = nullptr;
  int Line = 0;
  int Column = 0;

  bool IsNone() const { return Kind == Kind::None; }
  bool IsText() const { return Kind == Kind::Text; }
  bool IsList() const { return Kind == Kind::List; }
  bool IsMap() const { return Kind == Kind::Map; }
  const ContentNode* Find(std::string_view key) const;
  // The only entry of a map like `{ Rotator: ... }`; fails with what was meant otherwise.
  const ContentNode& OnlyEntry(const std::string& meant) const;

  [[noreturn]] void Fail(const std::string& message) const;
  std::string Place() const;  // "file:line:column"

  // These fail with a clear line when the text is something else.
  float ToFloat() const;
  double ToDouble() const;
  int ToInt() const;
  long long ToLong() const;
  bool ToBool() const;
};

}  // namespace engine
