/*
 * Turns YAML text into a tree of ContentNodes that stands without the parser and knows the line
 * and column of everything in it. Load reads a file and hands it to Parse, which lets yaml-cpp
 * build its nodes and Convert copy them. If the parser gives up, Explain reads the text again
 * through LastEntry to name a likelier place for the fault. Finding and converting values comes
 * later, on the finished tree, and complaints go through Fail, which throws a ContentError with
 * the place in front.
 */
#include "Engine/Content/ContentNode.h"

#include <yaml-cpp/eventhandler.h>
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
  // A deque doesn't move its elements when it grows at the end, so the pointers given out stay
  // good; a vector would break them.
  static std::deque<std::string> names;
  for (const std::string& name : names)
    if (name == file) return &name;
  return &names.emplace_back(file);
}

ContentNode Convert(const YAML::Node& from, const std::string* file, int depth = 0) {
  ContentNode node;
  node.File = file;
  // The parser counts lines and columns from 0, editors from 1. The place is set before the depth
  // is checked because Fail reports it.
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
        // This comes after Convert, which has set the value's place: an entry of a map is reported
        // where its key stands. A key that is itself a list or a map becomes empty.
        node.Items.back().Key = item.first.IsScalar() ? item.first.Scalar() : "";
        node.Items.back().Line = item.first.Mark().line + 1;
        node.Items.back().Column = item.first.Mark().column + 1;
      }
      break;
    // An entry without a value, like `Speed:`, stays None.
    default:
      break;
  }
  return node;
}

// Reads a text up to its fault, and knows which entry that was in.
class LastEntry : public YAML::EventHandler {
 public:
  // The parser calls the handlers below until it throws. The exception is dropped, since Explain
  // already has it; what counts is the state left behind, with the groups still open at the fault
  // in _around.
  explicit LastEntry(const std::string& text) {
    std::istringstream stream(text);
    try {
      YAML::Parser(stream).HandleNextDocument(*this);
    } catch (const YAML::Exception&) {
    }
  }
  std::string Key;
  YAML::Mark Mark;
  bool IsInBrackets() const { return !_around.empty() && _around.back().isInBrackets; }

 private:
  struct Group {
    bool isMap, isInBrackets;
    int count = 0;  // of a map both keys and values
  };
  void Take(const YAML::Mark& mark, const std::string& text = "") {
    // In a map keys and values take turns: for `a: 1, b: 2` the counts 0 and 2 are the keys a and
    // b. The text is checked last, so that entries without one are counted too; otherwise the
    // turns would slip.
    if (_around.empty() || !_around.back().isMap || _around.back().count++ % 2 == 1 || text.empty()) return;
    Key = text;
    Mark = mark;
  }
  void Begin(const YAML::Mark& mark, bool isMap, YAML::EmitterStyle::value style) {
    // The group is first counted as an entry of the one around it, then becomes the innermost
    // itself.
    Take(mark);
    _around.push_back({isMap, style == YAML::EmitterStyle::Flow});
  }
  void OnDocumentStart(const YAML::Mark&) override {}
  void OnDocumentEnd() override {}
  void OnNull(const YAML::Mark& mark, YAML::anchor_t) override { Take(mark); }
  void OnAlias(const YAML::Mark& mark, YAML::anchor_t) override { Take(mark); }
  void OnScalar(const YAML::Mark& mark, const std::string&, YAML::anchor_t, const std::string& text) override {
    Take(mark, text);
  }
  void OnSequenceStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t,
                       YAML::EmitterStyle::value style) override {
    Begin(mark, false, style);
  }
  void OnSequenceEnd() override { _around.pop_back(); }
  void OnMapStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t,
                  YAML::EmitterStyle::value style) override {
    Begin(mark, true, style);
  }
  void OnMapEnd() override { _around.pop_back(); }

  std::vector<Group> _around;
};

// The parser only knows what it stumbled over; an author looks for what he left out.
[[noreturn]] void Explain(const YAML::Exception& failure, const std::string& text, const std::string* file) {
  std::istringstream lines(text);
  std::string line;
  for (int i = 0; i <= failure.mark.line; ++i) std::getline(lines, line);
  // Looks at what stands before the fault, past spaces: in `Name: "a" b` the fault at b is behind
  // a quote, which may have closed too early.
  const std::size_t before = line.substr(0, failure.mark.column).find_last_not_of(' ');
  const bool isBehindQuote = before != std::string::npos && (line[before] == '"' || line[before] == '\'');
  // The parser met the end mark that Parse appends while still inside quotes.
  const bool isInQuotes = failure.msg == YAML::ErrorMsg::DOC_IN_SCALAR;

  YAML::Mark mark = failure.mark;
  std::string message = failure.msg;
  // True only for a tab within the indentation: in `Speed:<tab>1` the tab is at 6 and the first
  // other character at 0. Without a tab the left side is npos, which is never less.
  if (line.find('\t') < line.find_first_not_of(" \t")) {
    message = "a tab begins this line; indent with spaces";
  } else if (const LastEntry last(text); !last.Key.empty() && (last.IsInBrackets() || isBehindQuote || isInQuotes)) {
    // Points to the last key read before the fault, as the parser may notice a missing bracket
    // only many lines later.
    mark = last.Mark;
    message = "after `" + last.Key + "` a comma, a bracket or a quote is missing";
  }
  // This node exists only to lend its place to Fail.
  ContentNode place;
  place.File = file;
  place.Line = mark.line + 1;
  place.Column = mark.column + 1;
  place.Fail(message);
}

}  // namespace

ContentNode ContentNode::Parse(const std::string& text, const std::string& file) {
  // The end mark is added only behind a newline, because `...` ends a document only at the start
  // of a line.
  const std::string* name = KeepName(file);
  // A quote that is never closed would swallow the rest of the file, but for a mark of its end.
  const std::string whole = text.ends_with('\n') ? text + "...\n" : text;
  // Only the parser's own failures are explained; a ContentError from Convert already has its
  // place and passes through. Explain gets the text with the mark, the same that the parser read.
  try {
    return Convert(YAML::Load(whole), name);
  } catch (const YAML::Exception& failure) {
    Explain(failure, whole, name);
  }
}

ContentNode ContentNode::Load(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  if (!file || !(text << file.rdbuf())) {
    // Copying nothing counts as a failure of the stream, so an empty file ends up here and is read
    // as empty content.
    if (file && file.peek() == std::ifstream::traits_type::eof()) return Parse("", path);
    throw ContentError(path + ": the file can't be read");
  }
  return Parse(text.str(), path);
}

// Of entries with the same key the first wins; whoever wants them all walks Items. The pointer
// leads into this node and lives no longer than its Items.
const ContentNode* ContentNode::Find(std::string_view key) const {
  for (const ContentNode& item : Items)
    if (item.Key == key) return &item;
  return nullptr;
}

const ContentNode& ContentNode::OnlyEntry(const std::string& meant) const {
  // Fail doesn't return, so front is reached only with exactly one entry.
  if (!IsMap() || Items.size() != 1) Fail("expected " + meant);
  return Items.front();
}

std::string ContentNode::Place() const {
  return (File ? *File : "content") + ":" + std::to_string(Line) + ":" + std::to_string(Column);
}

void ContentNode::Fail(const std::string& message) const {
  // Keeps the message to its first line.
  const std::size_t end = message.find('\n');  // what was found may be a whole level
  throw ContentError(Place() + ": " + (end == std::string::npos ? message : message.substr(0, end) + "..."));
}

template <class T>
static T ToNumber(const ContentNode& node, const char* meant) {
  const char* begin = node.Text.data();
  const char* end = begin + node.Text.size();
  // from_chars knows no leading plus.
  if (begin != end && *begin == '+') ++begin;
  T value = 0;
  const auto [stop, error] = std::from_chars(begin, end, value);
  // The whole text must be the number: `5m` stops before its end, `3.5` does so as a whole number,
  // and an empty text has nothing to read. from_chars also accepts `inf` and `nan`, which isfinite
  // turns away.
  if (!node.IsText() || error != std::errc() || stop != end || begin == end || !std::isfinite(value))
    node.Fail(Join("expected a ", meant, node.IsText() ? ", found \"" + node.Text + "\"" : ""));
  return value;
}
float ContentNode::ToFloat() const { return ToNumber<float>(*this, "number"); }
double ContentNode::ToDouble() const { return ToNumber<double>(*this, "number"); }
int ContentNode::ToInt() const { return ToNumber<int>(*this, "whole number"); }
long long ContentNode::ToLong() const { return ToNumber<long long>(*this, "whole number"); }

bool ContentNode::ToBool() const {
  // Only these spellings count; `TRUE` and `1` fail, and so does a list or a map.
  if (IsText()) {
    for (const char* yes : {"true", "True", "yes", "on"})
      if (Text == yes) return true;
    for (const char* no : {"false", "False", "no", "off"})
      if (Text == no) return false;
  }
  Fail("expected true or false" + (IsText() ? ", found \"" + Text + "\"" : std::string()));
}

}  // namespace engine
