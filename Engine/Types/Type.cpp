/*
 * Builds the descriptions of types and finds them again. A TypeMaker starts from the finished
 * description of the base, takes the parts through Add and joins the fields in Finish;
 * RegisterType then enters the result both by name and in order of registration. Lookups read
 * these two collections. Families are gathered once, on the first request, so types have to be
 * registered before that.
 */
#include "Engine/Types/Type.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <map>

namespace engine {
namespace {

// Made on first use, because types register during static initialization, whose order across
// source files is not fixed.
std::map<std::string_view, const Type*>& TypesByName() {
  static std::map<std::string_view, const Type*> types;
  return types;
}
std::vector<const Type*>& TypesInOrder() {
  static std::vector<const Type*> types;
  return types;
}

// How many letters must change to get from one word to the other.
int Distance(std::string_view a, std::string_view b) {
  std::vector<int> row(b.size() + 1);
  for (std::size_t j = 0; j <= b.size(); ++j) row[j] = static_cast<int>(j);
  for (std::size_t i = 1; i <= a.size(); ++i) {
    int diagonal = row[0];
    row[0] = static_cast<int>(i);
    for (std::size_t j = 1; j <= b.size(); ++j) {
      const int next = std::min({row[j] + 1, row[j - 1] + 1, diagonal + (a[i - 1] != b[j - 1])});
      // Keeps the old row[j], which is the diagonal neighbour of the next column.
      diagonal = std::exchange(row[j], next);
    }
  }
  return row.back();
}

std::string WithPoints(std::string_view name) {
  std::string text(name);
  for (std::size_t i = text.find("::"); i != std::string::npos; i = text.find("::")) text.replace(i, 2, ".");
  return text;
}

}  // namespace

const Field* Type::FindField(std::string_view name) const {
  // Searched from the back, where a type's own fields stand, so they win over fields of the same
  // name in its bases.
  for (auto field = everyField.rbegin(); field != everyField.rend(); ++field)
    if (field->name == name) return &*field;
  return nullptr;
}

// Of several, one that takes nothing: messages, clips and later calls have nothing to give.
const Operation* Type::FindOperation(std::string_view name) const {
  const Operation* found = nullptr;
  for (const Type* type = this; type; type = type->base)
    for (const Operation& operation : type->operations) {
      if (operation.name != name) continue;
      if (!operation.argument) return &operation;
      // The nearest one with an argument is only a fallback: one without, even in a distant base,
      // still wins.
      if (!found) found = &operation;
    }
  return found;
}

const Type* FindType(std::string_view name) {
  const auto found = TypesByName().find(name);
  if (found != TypesByName().end()) return found->second;
  // Ends after one more round, since the rewritten name holds no "::".
  return name.find("::") == std::string_view::npos ? nullptr : FindType(WithPoints(name));
}

const std::vector<const Type*>& AllTypes() { return TypesInOrder(); }

const std::vector<const Type*>& TypesDerivedFrom(const Type& base) {
  // Empty means not asked yet, as a gathered family holds at least the type itself.
  if (base.family.empty()) {
    base.family.push_back(&base);
    for (const Type* type : AllTypes())
      if (type != &base && type->Is(base)) base.family.push_back(type);
  }
  return base.family;
}

std::string DidYouMean(std::string_view wrong, const std::vector<std::string_view>& names) {
  std::string_view best;
  // The limit grows with the word: 5 letters give 3, so at most 2 changes are accepted.
  int distance = static_cast<int>(wrong.size()) / 3 + 2;
  for (std::string_view name : names) {
    const int d = Distance(wrong, name);
    if (d < distance && d > 0 && !name.empty()) {
      distance = d;
      best = name;
    }
  }
  return best.empty() ? "" : "; did you mean `" + std::string(best) + "`?";
}

TypeMaker::TypeMaker(const char* name, const Type* base, const std::type_info& info, std::ptrdiff_t origin)
    : _type(new Type), _origin(origin) {
  // A deque leaves its elements in place as it grows, so the views into these names stay valid.
  static std::deque<std::string>& names = *new std::deque<std::string>;  // types stay for good, and so do their names
  _type->name = names.emplace_back(WithPoints(name));
  _type->base = base;
  _type->info = &info;
  if (base) {
    _type->order = base->order;
    _type->everyField = base->everyField;
  }
}

void TypeMaker::Add(const Fields& fields) {
  // Offsets come in from the start of the class: with the origin at 8, a field at 24 is stored as
  // 16.
  for (const Field& field : fields.list) _type->fields.push_back({field.name, field.offset - _origin, field.type});
}

const Type& TypeMaker::Finish() {
  // To be called once, after the last Add; a second call would append the own fields again.
  _type->everyField.insert(_type->everyField.end(), _type->fields.begin(), _type->fields.end());
  return *_type;
}

bool RegisterType(const Type& (*describe)()) {
  const Type& type = describe();
  if (!TypesByName().emplace(type.name, &type).second) {
    std::fprintf(stderr, "two types are called %s\n", std::string(type.name).c_str());
    std::abort();
  }
  TypesInOrder().push_back(&type);
  return true;
}

}  // namespace engine
