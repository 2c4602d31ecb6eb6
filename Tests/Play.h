#pragma once

// What tests play with: content in a few lines, frames without a window, and the log to look at.

#include <gtest/gtest.h>

#include <string>

#include "Engine/Content/ContentNode.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/World.h"

// A test begins with an empty world and a log of its own.
class Play : public testing::Test {
 protected:
  Play() { engine::World::Get().Reset(); }
  ~Play() override { engine::World::Get().Reset(); }

  engine::Ref<engine::Scene> Open(const std::string& content) {
    return engine::World::Get().Open("Test", engine::ContentNode::Parse(content, "test.yaml"));
  }
  // What the content's fault is said to be.
  std::string Fault(const std::string& content) {
    try {
      Open(content);
    } catch (const engine::ContentError& error) {
      return error.what();
    }
    return "none";
  }
  void Frames(int count, float seconds = 1 / 60.0f) {
    for (int i = 0; i < count; ++i) engine::World::Get().Frame(seconds);
  }
  void Seconds(double seconds) { Frames(static_cast<int>(seconds * 60 + 0.5)); }

  engine::LogRecord Logged;
};
