/*
 * Reads the calls that content wires to an event, and makes them when the event is invoked. Read
 * settles each entry into a target, an operation or else a field of it, and possibly a fixed
 * argument; Invoke then runs through the list without looking up names again. Arguments travel as
 * untyped pointers, so Invoke depends on Read having checked the types, and must be given the same
 * event type that Read was.
 */
#include "Engine/Scene/SceneEvent.h"

#include <algorithm>

#include "Engine/Content/Asset.h"
#include "Engine/Content/ContentNode.h"
#include "Engine/Content/SceneReader.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/Text.h"
#include "Engine/Scene/World.h"

namespace engine {
namespace {

// Whole numbers may go where fractions are taken; everything else must fit exactly.
bool Fits(const FieldType* given, const FieldType* taken) {
  // No given type means that the event passes nothing, which fits no argument. The int that is let
  // through for a float is converted in Invoke.
  return given && (*given->info == *taken->info || (*given->info == typeid(int) && *taken->info == typeid(float)));
}

// Of operations that share a name, the first that takes what the event gives.
const Operation* FindCall(const Type& kind, std::string_view name, const FieldType* given) {
  // Goes from the most derived type to its bases, so a type's own operations come before inherited
  // ones.
  for (const Type* type = &kind; type; type = type->base)
    for (const Operation& operation : type->operations)
      if (operation.name == name && (!operation.argument || Fits(given, operation.argument))) return &operation;
  // Nothing fits, but one of that name may still exist. Returning it lets Read complain about the
  // argument instead of an unknown operation.
  return kind.FindOperation(name);
}

bool CanRead(const FieldType& type, const ContentNode& node, ContentReader& reader) {
  // A trial value, thrown away whether or not reading works; only the answer counts.
  const std::shared_ptr<void> value(type.make(), type.destroy);
  try {
    type.read(value.get(), node, reader);
    return true;
  } catch (const ContentError&) {
    return false;
  }
}

// The first that can take this argument. A text could be anything, so operations that take one are asked last.
const Operation* FindCallWith(const Type& kind, std::string_view name, const ContentNode& with, ContentReader& reader) {
  std::vector<const Operation*> offered;
  for (const Type* type = &kind; type; type = type->base)
    for (const Operation& operation : type->operations)
      if (operation.name == name && operation.argument) offered.push_back(&operation);
  if (offered.empty()) return kind.FindOperation(name);
  // A single candidate isn't tried out, so that Read meets the error itself and can report what is
  // wrong with the argument.
  if (offered.size() == 1) return offered.front();
  const auto takesNoText = [](const Operation* one) { return *one->argument->info != typeid(std::string); };
  // With one operation taking a text and one an int, `with: 5` reaches the int. The partition is
  // stable, so derived types still precede their bases within each group.
  std::ranges::stable_partition(offered, takesNoText);
  for (const Operation* one : offered)
    if (CanRead(*one->argument, with, reader)) return one;
  return offered.front();
}

// What may answer a call to an object, in the order in which they are asked.
std::vector<Object*> PartsOf(SceneObject& object) {
  std::vector<Object*> parts{&object};
  parts.insert(parts.end(), object.GetComponents().begin(), object.GetComponents().end());
  parts.push_back(&object.GetTransform());
  return parts;
}

}  // namespace

void BoundCalls::Invoke(const void* argument, const FieldType* type) const {
  // Designers may wire an event that brings itself about. Once that shows, every call of the circle ends.
  constexpr int kDeepest = 250;
  // Shared by all events, since a circle may lead through several of them.
  static int depth = 0;
  static bool isCircle = false;
  // Works on a copy of the list, because a call may change the list of the very event that is
  // running.
  const std::vector<Call> calls = _calls.empty() ? std::vector<Call>() : _calls;
  for (const Call& call : calls) {
    Object* target = call.target.Get();
    if (!target) continue;
    const FieldType* taken = call.field ? call.field->type : call.operation->argument;
    const void* passed = call.fixed ? call.fixed.get() : argument;
    float number = 0;
    // The only unlike pair that Fits lets through is an int for a float, so the cast needs no
    // further check: 3 arrives as 3.0. A fixed argument already has the type that is taken.
    if (taken && !call.fixed && *type->info != *taken->info) {
      number = static_cast<float>(*static_cast<const int*>(argument));
      passed = &number;
    }
    if (isCircle) break;
    // With 250 calls under way, the next is logged instead of made. The flag then stops the loops
    // of the nested events as they unwind, so the failure is logged once and not at each level.
    if (depth == kDeepest) {
      isCircle = true;
      World::LogFailure(*target, "the events that call it go round in a circle");
      break;
    }
    ++depth;
    World::Guard(*target, [&] {
      if (call.field) {
        // Setting a field is a plain copy to its offset within the target; no method of the target
        // hears of it.
        taken->copy(reinterpret_cast<char*>(target) + call.field->offset, passed);
      } else {
        call.operation->call(target, passed);
      }
    });
    // Back at the outermost call the circle has unwound, and later calls may run again.
    if (--depth == 0) isCircle = false;
  }
}

void BoundCalls::Read(const ContentNode& node, ContentReader& reader, const FieldType* type) {
  _calls.clear();
  for (std::size_t i = 0; i < CountItems(node); ++i) {
    const ContentNode& entry = ItemAt(node, i);
    const ContentNode* target = entry.Find("target");
    const ContentNode* name = entry.Find("call");
    const ContentNode* with = entry.Find("with");
    if (!name) entry.Fail("expected `{ target: Object, call: Operation }`");
    for (const ContentNode& item : entry.Items)
      if (item.Key != "target" && item.Key != "call" && item.Key != "with")
        item.Fail("no setting `" + item.Key + "` of a call" + DidYouMean(item.Key, {"target", "call", "with"}));

    // The last dot parts the type from the operation, so "A.B.Open" asks for `Open` on the type
    // "A.B".
    const std::size_t dot = name->Text.rfind('.');
    const std::string operation = dot == std::string::npos ? name->Text : name->Text.substr(dot + 1);
    const Type* only = dot == std::string::npos ? nullptr : FindType(name->Text.substr(0, dot));
    const auto answers = [&](SceneObject& object) {
      return std::ranges::any_of(PartsOf(object), [&](const Object* part) {
        const Type& kind = part->GetType();
        return (!only || kind.Is(*only)) && (kind.FindOperation(operation) || kind.FindField(operation));
      });
    };
    std::vector<Object*> candidates;
    if (target && target->IsText()) {
      SceneObject* object = reader.FindObject(*target, target->Text, answers);
      // No object of that name can answer, so any will do: the error below can then suggest
      // operations that it does have.
      if (!object) object = reader.FindAnyObject(target->Text);
      if (object) candidates = PartsOf(*object);
    } else if (!target && reader.At) {
      // Without a target the call goes to the object being read, its components before the object
      // itself.
      for (Component* component : reader.At->GetComponents()) candidates.push_back(component);
      candidates.push_back(reader.At);
    }
    if (target && candidates.empty()) {  // an asset may be a target too
      Ref<Asset> asset;
      Value<Ref<Asset>>::Read(asset, *target, reader);
      candidates.push_back(asset.Get());
    }

    Call call;
    std::vector<std::string_view> known;
    for (Object* candidate : candidates) {
      if (!candidate) continue;
      const Type& kind = candidate->GetType();
      // A type name that wasn't found rules out every candidate, which ends in the error below.
      if (dot != std::string::npos && (!only || !kind.Is(*only))) continue;
      for (const Type* at = &kind; at; at = at->base)
        for (const Operation& offered : at->operations) known.push_back(offered.name);
      // Operations win over fields of the same name, and the first candidate with either takes the
      // call.
      call.operation = with ? FindCallWith(kind, operation, *with, reader) : FindCall(kind, operation, type);
      if (!call.operation) call.field = kind.FindField(operation);
      if (!call.operation && !call.field) continue;
      call.target = candidate;
      break;
    }
    if (!call.target)
      name->Fail("no operation `" + name->Text + "` on \"" + (target ? target->Text : "this object") + "\"" +
                 DidYouMean(operation, known));

    const FieldType* taken = call.field ? call.field->type : call.operation->argument;
    if (with) {
      if (!taken) with->Fail("`" + operation + "` takes no argument");
      call.fixedType = taken;
      // Read once here and used for each invocation. The type's own destroy goes along, as a
      // pointer to void couldn't free the value properly.
      call.fixed = std::shared_ptr<void>(taken->make(), taken->destroy);
      try {
        taken->read(call.fixed.get(), *with, reader);
      } catch (const ContentError& error) {  // several components may have an operation of that name
        throw ContentError(Join(error.what(), ", for `", call.target->GetType().name, ".", operation, "`"));
      }
    } else if (taken && !Fits(type, taken)) {
      name->Fail("`" + operation + "` needs an argument that this event doesn't give; add `with: ...`");
    }
    _calls.push_back(std::move(call));
  }
}

void BoundCalls::Copy(const BoundCalls& from) {
  _calls = from._calls;
  for (Call& call : _calls) {
    // A target inside the copied tree has to become its counterpart there, or the copy's event
    // would act on the original.
    call.target = call.target.Twin();
    if (!call.fixed) continue;
    // Copying the list has only shared the pointer. A value of its own keeps the copy's argument
    // independent of the original's.
    std::shared_ptr<void> fixed(call.fixedType->make(), call.fixedType->destroy);
    call.fixedType->copy(fixed.get(), call.fixed.get());
    call.fixed = std::move(fixed);
  }
}

}  // namespace engine
