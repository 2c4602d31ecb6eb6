#pragma once

namespace engine {

class SceneObject;

// Copies an object with all below it into one that belongs to no scene yet.
class Copier {
 public:
  static SceneObject* Copy(const SceneObject& original);

 private:
  static SceneObject* Build(const SceneObject& original);
  static void Fill(const SceneObject& original);
  static void Tell(const SceneObject& original);
  static void Forget(const SceneObject& original);
};

}  // namespace engine
