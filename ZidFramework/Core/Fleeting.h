#pragma once

// For components that are of one level, whoever made them: coins on their way to the counter, smoke that clears. Those
// that are active when a level ends are told to end at once, so that nothing is left hanging over the start screen.
class Fleeting {
 public:
  virtual void EndWithLevel() = 0;

 protected:
  ~Fleeting() = default;
};
