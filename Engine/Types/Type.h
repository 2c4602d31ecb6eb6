#pragma once

// One description of a type serves everything that treats it as data: reading content, copying templates, events that
// designers bind, messages, access by name. A class names itself in its header and describes itself in its source file:
//
//   class Rotator : public engine::Component {                   // Rotator.h
//    public:
//     float Speed = 90;  // degrees per second
//     void Stop();
//     COMPONENT(Rotator, engine::Component)
//   };
//
//   DESCRIBE(Rotator, FIELDS(Speed), OPERATIONS(Stop))           // Rotator.cpp
//
// ASSET does the same for data assets, RECORD for plain structs that stand as fields in other types. Whatever is not
// named in FIELDS is run-time state: content can't set it and copies begin without it. A field that designers know by
// another name, because a hook has it or it is kept private, stands beside them: FIELD_AS(_onDestroyed, "OnDestroyed").
//
// A type described from outside its namespace, DESCRIBE(Tools::Probe), is called by its full name: "Tools.Probe".

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "Engine/Types/Object.h"
#include "Engine/Types/Values.h"

namespace engine {

class Component;

struct Field {
  std::string_view name;
  std::ptrdiff_t offset = 0;  // from the origin, see OriginOf
  const FieldType* type = nullptr;
};

// A public method that content can call: with nothing, or with an argument of the given type; several are a tuple.
struct Operation {
  std::string_view name;
  const FieldType* argument = nullptr;
  void (*call)(void* origin, const void* argument) = nullptr;
};

// The hooks that the engine calls often. A type that leaves one alone costs nothing for it.
enum Hook : unsigned {
  kFrameHook = 1 << 0,
  kLateFrameHook = 1 << 1,
  kPhysicsStepHook = 1 << 2,
  kContactHook = 1 << 3,
  kContactStayHook = 1 << 4,
  kPointerDownHook = 1 << 5,
  kPointerUpHook = 1 << 6,
  kPointerClickHook = 1 << 7,
  kPointerDragHook = 1 << 8,
  kPointerEnterHook = 1 << 9,
  kVisibilityHook = 1 << 10,
  kImageEffectHook = 1 << 11,
  kAnimatorMoveHook = 1 << 12,
  kDrawLinesHook = 1 << 13,
  kContact2DHook = 1 << 14,
  kContactStay2DHook = 1 << 15,
};

struct Type {
  std::string_view name;
  const Type* base = nullptr;
  const std::type_info* info = nullptr;
  std::vector<Field> fields;          // its own; those of its bases stand with them
  std::vector<Operation> operations;  // likewise
  unsigned hooks = 0;
  int order = 0;                      // hooks of types with a lower one run earlier
  Object* (*makeObject)() = nullptr;  // none for an abstract class
  void* (*makeRecord)() = nullptr;
  std::vector<Field> everyField;            // with those of the bases, base first
  mutable std::vector<const Type*> family;  // itself and all that derives from it, once somebody asked

  // The living ones of exactly this type in the loaded scenes, in the order of their creation, with holes where one
  // went.
  mutable std::vector<Component*> instances;
  mutable int holes = 0;

  bool Is(const Type& other) const {
    for (const Type* type = this; type; type = type->base)
      if (type == &other) return true;
    return false;
  }
  const Field* FindField(std::string_view name) const;
  const Operation* FindOperation(std::string_view name) const;
};

// By name, with its namespace if it has one; none if there is no such type.
const Type* FindType(std::string_view name);
const std::vector<const Type*>& AllTypes();
// Everything that derives from a type, itself first; abstract ones too.
const std::vector<const Type*>& TypesDerivedFrom(const Type& base);
// Of several names the one that was probably meant, as "; did you mean `X`?", or nothing.
std::string DidYouMean(std::string_view wrong, const std::vector<std::string_view>& names);

// A field of an object by name, if it has exactly that type. For values of any type see Untyped.h.
template <class T>
T* FindFieldOf(Object* target, const Type& type, std::string_view name) {
  const Field* field = type.FindField(name);
  if (!field || *field->type->info != typeid(T)) return nullptr;
  return reinterpret_cast<T*>(reinterpret_cast<char*>(target) + field->offset);
}

// --------------------------------------------------------------------------------------------------- describing a type

struct Fields {
  std::initializer_list<Field> list;
};
struct Operations {
  std::initializer_list<Operation> list;
};
struct Order {  // ORDER(-10) runs a type's hooks before those of the others
  int value;
};

class TypeMaker {
 public:
  TypeMaker(const char* name, const Type* base, const std::type_info& info, std::ptrdiff_t origin = 0);
  void Add(const Fields& fields);
  void Add(const Operations& operations) { _type->operations.insert(_type->operations.end(), operations.list); }
  void Add(Order order) { _type->order = order.value; }
  void SetHooks(unsigned hooks) { _type->hooks = hooks; }
  void SetMake(Object* (*make)()) { _type->makeObject = make; }
  void SetMake(void* (*make)()) { _type->makeRecord = make; }
  const Type& Finish();

 private:
  Type* _type;
  std::ptrdiff_t _origin;
};
template <class T>
std::ptrdiff_t OffsetOfOrigin() {
  T* const anywhere = reinterpret_cast<T*>(4096);  // only counted with
  return reinterpret_cast<char*>(OriginOf(anywhere)) - reinterpret_cast<char*>(anywhere);
}
bool RegisterType(const Type& (*describe)());

template <class T>
struct MethodTraits;
template <class C, class M>
struct MethodTraits<M C::*> {
  using Class = C;
};

// Whether a hook is overridden somewhere between the class and Component.
template <class Method>
constexpr bool IsOverridden(Method) {
  return !std::is_same_v<typename MethodTraits<Method>::Class, Component>;
}

template <class Self, auto Method, class C, class R>
Operation MakeOperation(std::string_view name, R (C::*)()) {
  return {name, nullptr, [](void* target, const void*) { (FromOrigin<Self>(target)->*Method)(); }};
}
template <class Self, auto Method, class C, class R, class A>
Operation MakeOperation(std::string_view name, R (C::*)(A)) {
  using Argument = std::remove_cvref_t<A>;
  return {name, &kFieldType<Argument>, [](void* target, const void* argument) {
            (FromOrigin<Self>(target)->*Method)(*static_cast<const Argument*>(argument));
          }};
}
template <class Self, auto Method, class C, class R, class First, class Second, class... Rest>
Operation MakeOperation(std::string_view name, R (C::*)(First, Second, Rest...)) {
  using Arguments = std::tuple<std::remove_cvref_t<First>, std::remove_cvref_t<Second>, std::remove_cvref_t<Rest>...>;
  return {name, &kFieldType<Arguments>, [](void* target, const void* arguments) {
            std::apply([&](const auto&... argument) { (FromOrigin<Self>(target)->*Method)(argument...); },
                       *static_cast<const Arguments*>(arguments));
          }};
}
template <class Self, auto Method, class C, class R, class... A>
Operation MakeOperation(std::string_view name, R (C::*)(A...) const) {
  return MakeOperation<Self, Method>(name, static_cast<R (C::*)(A...)>(nullptr));
}

}  // namespace engine

// ---------------------------------------------------------------------------------------------------------- the macros

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_E3(ENGINE_E3(ENGINE_E3(ENGINE_E3(__VA_ARGS__))))
#define ENGINE_E3(...) ENGINE_E2(ENGINE_E2(ENGINE_E2(ENGINE_E2(__VA_ARGS__))))
#define ENGINE_E2(...) ENGINE_E1(ENGINE_E1(ENGINE_E1(ENGINE_E1(__VA_ARGS__))))
#define ENGINE_E1(...) __VA_ARGS__
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_STEP(macro, __VA_ARGS__)))
#define ENGINE_STEP(macro, first, ...) macro(first) __VA_OPT__(ENGINE_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_AGAIN() ENGINE_STEP

#define ENGINE_NAMED_FIELD(f, name) \
  ::engine::Field { name, offsetof(Self, f), &::engine::kFieldType<decltype(Self::f)> }
#define ENGINE_FIELD(f) ENGINE_NAMED_FIELD(f, #f),
#define ENGINE_OPERATION(f) ::engine::MakeOperation<Self, &Self::f>(#f, &Self::f),
#define FIELDS(...) (::engine::Fields{{ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)}})
#define FIELD_AS(f, name) (::engine::Fields{{ENGINE_NAMED_FIELD(f, name)}})
#define OPERATIONS(...) (::engine::Operations{{ENGINE_EACH(ENGINE_OPERATION, __VA_ARGS__)}})
#define ORDER(n) (::engine::Order{n})

#define COMPONENT(Class, Base)             \
 public:                                   \
  using Self = Class;                      \
  using Super = Base;                      \
  static const ::engine::Type& Describe(); \
  const ::engine::Type& GetType() const override { return Describe(); }

#define ASSET(Class, Base) COMPONENT(Class, Base)

// RECORD(Stage) or, for one that extends another, RECORD(Stage, BaseRecord).
#define RECORD(Class, ...)                               \
  using Self = Class;                                    \
  using Super = ::engine::BaseRecord<__VA_ARGS__>::Type; \
  static const ::engine::Type& Describe();

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

#define ENGINE_HOOK(bit, method) (::engine::IsOverridden(&C::method) ? ::engine::bit : 0u)

#define DESCRIBE(Class, ...)                                                                                    \
  const ::engine::Type& Class::Describe() {                                                                     \
    static const ::engine::Type& type = []<class C>(C*) -> const ::engine::Type& {                              \
      ::engine::TypeMaker maker(#Class, ::engine::TypeOfBase<typename C::Super>(), typeid(C),                   \
                                ::engine::OffsetOfOrigin<C>());                                                 \
      if constexpr (std::is_base_of_v<::engine::Component, C>) {                                                \
        maker.SetHooks(                                                                                         \
            ENGINE_HOOK(kFrameHook, OnFrame) | ENGINE_HOOK(kLateFrameHook, OnLateFrame) |                       \
            ENGINE_HOOK(kPhysicsStepHook, OnPhysicsStep) | ENGINE_HOOK(kContactHook, OnCollisionBegin) |        \
            ENGINE_HOOK(kContactHook, OnCollisionEnd) | ENGINE_HOOK(kContactHook, OnTriggerEnter) |             \
            ENGINE_HOOK(kContactHook, OnTriggerExit) | ENGINE_HOOK(kContactStayHook, OnCollisionStay) |         \
            ENGINE_HOOK(kContactStayHook, OnTriggerStay) | ENGINE_HOOK(kContact2DHook, OnCollisionBegin2D) |    \
            ENGINE_HOOK(kContact2DHook, OnCollisionEnd2D) | ENGINE_HOOK(kContact2DHook, OnTriggerEnter2D) |     \
            ENGINE_HOOK(kContact2DHook, OnTriggerExit2D) | ENGINE_HOOK(kContactStay2DHook, OnCollisionStay2D) | \
            ENGINE_HOOK(kContactStay2DHook, OnTriggerStay2D) | ENGINE_HOOK(kPointerDownHook, OnPointerDown) |   \
            ENGINE_HOOK(kPointerUpHook, OnPointerUp) | ENGINE_HOOK(kPointerClickHook, OnPointerClick) |         \
            ENGINE_HOOK(kPointerDragHook, OnPointerDrag) | ENGINE_HOOK(kPointerDragHook, OnPointerDragBegin) |  \
            ENGINE_HOOK(kPointerDragHook, OnPointerDragEnd) | ENGINE_HOOK(kPointerEnterHook, OnPointerEnter) |  \
            ENGINE_HOOK(kPointerEnterHook, OnPointerExit) | ENGINE_HOOK(kVisibilityHook, OnVisible) |           \
            ENGINE_HOOK(kVisibilityHook, OnInvisible) | ENGINE_HOOK(kImageEffectHook, OnImageEffect) |          \
            ENGINE_HOOK(kAnimatorMoveHook, OnAnimatorMove) | ENGINE_HOOK(kDrawLinesHook, OnDrawLines));         \
      }                                                                                                         \
      if constexpr (std::is_default_constructible_v<C>) {                                                       \
        if constexpr (std::is_base_of_v<::engine::Object, C>) {                                                 \
          maker.SetMake(+[]() -> ::engine::Object* { return new C; });                                          \
        } else {                                                                                                \
          maker.SetMake(+[]() -> void* { return ::engine::OriginOf(new C); });                                  \
        }                                                                                                       \
      }                                                                                                         \
      ENGINE_EACH(ENGINE_PART, __VA_ARGS__)                                                                     \
      return maker.Finish();                                                                                    \
    }(static_cast<Class*>(nullptr));                                                                            \
    return type;                                                                                                \
  }                                                                                                             \
  [[maybe_unused]] static const bool ENGINE_JOIN(isRegistered, __COUNTER__) = ::engine::RegisterType(&Class::Describe);
#define ENGINE_PART(part) maker.Add part;
