#include "Engine/Content/ContentNode.h"

#include <yaml-cpp/yaml.h>

#include <charconv>
#include <cmath>
#include <deque>
#include <fstream>
#include <sstream>

#include "Engine/Platform/Text.h"

namespace engine {
namespace {

// Nodes of a file share its name, which outlives them: templates and events keep nodes for as long as the game runs.
const std::string* KeepName(const std::string& file) {
  static std::deque<std::string> names;
  for (const std::string& name : names)
    if (name == file) return &name;
  return &names.emplace_back(file);
}

ContentNode Convert(const YAML::Node& from, const std::string* file, int depth = 0) {
  ContentNode node;
  node.File = file;
  node.Line = from.Mark().line + 1;
  node.Column = from.Mark().column + 1;
  constexpr int kDeepest = 1000;  // no written text gets there, only `&a { b: *a }`
  if (depth > kDeepest) node.Fail("this contains itself");
  switch (from.Type()) {
    case YAML::NodeType::Scalar:
      node.Kind = ContentNode::Kind::Text;
      node.Text = from.Scalar();
      break;
    case YAML::NodeType::Sequence:
      node.Kind = ContentNode::Kind::List;
      node.Items.reserve(from.size());
      for (const auto& item : from) node.Items.push_back(Convert(item, file, depth + 1));
      break;
    case YAML::NodeType::Map:
      node.Kind = ContentNode::Kind::Map;
      node.Items.reserve(from.size());
      for (const auto& item : from) {
        node.Items.push_back(Convert(item.second, file, depth + 1));
        node.Items.back().Key = item.first.IsScalar() ? item.first.Scalar() : "";
        node.Items.back().Line = item.first.Mark().line + 1;
        node.Items.back().Column = item.first.Mark().column + 1;
      }
      break;
    default:
      break;
  }
  return node;
}

}  // namespace

ContentNode ContentNode::Parse(const std::string& text, const std::string& file) {
  const std::string* name = KeepName(file);
  try {
    return Convert(YAML::Load(text), name);
  } catch (const YAML::Exception& failure) {
    ContentNode place;
    place.File = name;
    place.Line = failure.mark.line + 1;
    place.Column = failure.mark.column + 1;
    place.Fail(failure.msg);
  }
}

ContentNode ContentNode::Load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  if (!file || !(text << file.rdbuf())) {
    if (file && file.peek() == std::ifstream::traits_type::eof()) return Parse("", path);
    throw ContentError(path + ": the file can't be read");
  }
  return Parse(text.str(), path);
}

const ContentNode* ContentNode::Find(std::string_view key) const {
  for (const ContentNode& item : Items)
    if (item.Key == key) return &item;
  return nullptr;
}

const ContentNode& ContentNode::OnlyEntry(const std::string& meant) const {
  if (!IsMap() || Items.size() != 1) Fail("expected " + meant);
  return Items.front();
}

std::string ContentNode::Place() const {
  return (File ? *File : "content") + ":" + std::to_string(Line) + ":" + std::to_string(Column);
}

void ContentNode::Fail(const std::string& message) const {
  const std::size_t end = message.find('\n');  // what was found may be a whole level
  throw ContentError(Place() + ": " + (end == std::string::npos ? message : message.substr(0, end) + "..."));
}

template <class T>
static T ToNumber(const ContentNode& node, const char* meant) {
  const char* begin = node.Text.data();
  const char* end = begin + node.Text.size();
  if (begin != end && *begin == '+') ++begin;
  T value = 0;
  const auto [stop, error] = std::from_chars(begin, end, value);
  if (!node.IsText() || error != std::errc() || stop != end || begin == end || !std::isfinite(value))
    node.Fail(Join("expected a ", meant, node.IsText() ? ", found \"" + node.Text + "\"" : ""));
  return value;
}
float ContentNode::ToFloat() const { return ToNumber<float>(*this, "number"); }
double ContentNode::ToDouble() const { return ToNumber<double>(*this, "number"); }
int ContentNode::ToInt() const { return ToNumber<int>(*this, "whole number"); }
long long ContentNode::ToLong() const { return ToNumber<long long>(*this, "whole number"); }

bool ContentNode::ToBool() const {
  if (IsText()) {
    for (const char* yes : {"true", "True", "yes", "on"})
      if (Text == yes) return true;
    for (const char* no : {"false", "False", "no", "off"})
      if (Text == no) return false;
  }
  Fail("expected true or false" + (IsText() ? ", found \"" + Text + "\"" : std::string()));
}

}  // namespace engine
