/*
 * Checks what a SafeEvent does when its listeners change the list, fail, or are added and removed
 * wrongly. The listeners write a letter each into Heard, with the points behind it for Add, and
 * Hit clears that text before raising the event.
 */
#include "Tests/Play.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace {

struct SafeEventTest : Play {
  std::string Heard;
  SafeEvent<int> OnHit;
  void Add(int points) { Heard += "a" + std::to_string(points); }
  // Removes itself and Add and brings in Join, all while the event is being raised.
  void Leave(int) {
    Heard += "l";
    OnHit.RemoveListener({this, &SafeEventTest::Leave});
    OnHit.RemoveListener({this, &SafeEventTest::Add});
    OnHit.AddListener({this, &SafeEventTest::Join});
  }
  void Join(int) { Heard += "j"; }
  void Fail(int) { throw std::runtime_error("no"); }
  std::string Hit(int points) {
    Heard.clear();
    OnHit.Invoke(points);
    return Heard;
  }
};

TEST_F(SafeEventTest, ARaiseCallsThoseWhoWereThere) {
  EXPECT_EQ(Hit(1), "");
  OnHit.AddListener({this, &SafeEventTest::Leave});
  OnHit.AddListener({this, &SafeEventTest::Add});
  // The raise keeps to the list it began with: Add is still called although Leave has just removed
  // it, and Join waits for the next raise.
  EXPECT_EQ(Hit(3), "la3");
  EXPECT_EQ(Hit(4), "j");
  OnHit.AddListener({this, &SafeEventTest::Add});
  EXPECT_EQ(Hit(5), "ja5");

  OnHit.AddListener({this, &SafeEventTest::Fail});
  OnHit.AddListener({this, &SafeEventTest::Leave});
  // The order is now Join, Add, Fail, Leave. The exception reaches the caller and Leave is not
  // called, so Heard, read directly because Hit did not return, stops at ja6.
  EXPECT_THROW(Hit(6), std::runtime_error);
  EXPECT_EQ(Heard, "ja6");
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(SafeEventTest, MisuseIsRefused) {
  OnHit.AddListener({this, &SafeEventTest::Add});
  OnHit.AddListener({this, &SafeEventTest::Add});
  EXPECT_EQ(Logged.Lines.size(), 1u);
  EXPECT_TRUE(Logged.Has("Prevented adding duplicate listener."));
  EXPECT_EQ(Hit(1), "a1");
  OnHit.RemoveListener({this, &SafeEventTest::Join});
  EXPECT_TRUE(Logged.Has("Prevented removing non-existant listener."));

  // Clearing silences Add but leaves it in the count. Adding it again is therefore refused as a
  // duplicate, and it has to be removed first to be heard again.
  OnHit.ClearDelegate();
  EXPECT_EQ(Hit(2), "");
  EXPECT_EQ(OnHit.GetListenerCount(), 1);
  OnHit.AddListener({this, &SafeEventTest::Add});  // refused: it still counts
  OnHit.AddListener({this, &SafeEventTest::Join});
  EXPECT_EQ(Hit(3), "j");
  OnHit.RemoveListener({this, &SafeEventTest::Add});
  OnHit.AddListener({this, &SafeEventTest::Add});
  EXPECT_EQ(Hit(4), "ja4");

  // Events without an argument say nothing, those with two only refuse duplicates aloud.
  Logged.Lines.clear();
  SafeEvent<> plain;
  SafeEvent<int, int> pair;
  const engine::Callback<> quiet = [] {};
  const engine::Callback<int, int> loud = [](int, int) {};
  plain.RemoveListener(quiet);
  pair.RemoveListener(loud);
  // The second add is a duplicate in both loops: refused silently without an argument, with one
  // message for two.
  for (int i = 0; i < 2; ++i) plain.AddListener(quiet);
  EXPECT_EQ(plain.GetListenerCount(), 1);
  EXPECT_TRUE(Logged.Lines.empty());
  for (int i = 0; i < 2; ++i) pair.AddListener(loud);
  EXPECT_EQ(Logged.Lines.size(), 1u);
}

}  // namespace
