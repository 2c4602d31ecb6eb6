#pragma once

#include "Tests/Play.h"

// Stands in a scene as "Diary" and writes down what events tell it: { target: Diary, call: Write, with: bang }
class Diary : public engine::Component {
 public:
  std::string Entries;
  void Write(const std::string& entry) { Entries += (Entries.empty() ? "" : " ") + entry; }
  COMPONENT(Diary, engine::Component)
};

class EffectPlay : public Play {
 protected:
  void OpenWithDiary(const std::string& objects) { Open("Diary: { components: { Diary: {} } }\n" + objects); }
  template <class T>
  T& Get(const char* object) {
    return *engine::FindObject(object)->template Find<T>();
  }
  std::string Take() { return std::exchange(Get<Diary>("Diary").Entries, ""); }  // what was written since
  engine::Transform& At(const char* object) { return engine::FindObject(object)->GetTransform(); }
};
