/*
 * Subscribes to streams and writes what arrives into one string, so values, their order, errors
 * and ends are checked by a single comparison. Sources either finish inside the subscribe call or
 * are subjects that the test drives afterwards, while Frame::Run moves time on for delays, retries
 * and routines. Listen appends to the shared text and Take empties it, so an expectation covers
 * just what came since the last Take. The last two tests reach streams through coroutines and
 * through the Value calls that scripts use.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/stream/ScriptStream.h"
#include "engine/stream/Stream.h"
#include "engine/stream/StreamWait.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

std::exception_ptr Trouble() { return std::make_exception_ptr(Error("trouble")); }

class StreamTest : public testing::Test {
 protected:
  void TearDown() override {
    // Scenes and the clock are shared by the whole process; without this a time scale of 0 would
    // carry over into the next test.
    Scenes::Clear();
    Clock::Reset();
  }

  // Writes what arrives: "1 2 end", "1 trouble".
  template <class T>
  Subscription Listen(const Stream<T>& stream) {
    // The handlers write through this, so the fixture must outlive the subscription. Dropping the
    // returned Subscription does not end it, which is why many callers ignore it.
    return stream.Subscribe([this](const T& value) { heard += std::to_string(value) + " "; },
                            [this](std::exception_ptr error) {
                              // An exception_ptr gives up its message only when rethrown. An
                              // exception that is not an Error would leave this handler.
                              try {
                                std::rethrow_exception(error);
                              } catch (const Error& known) {
                                heard += known.what();
                              }
                            },
                            [this] { heard += "end"; });
  }
  std::string Take() { return std::exchange(heard, {}); }

  std::string heard;
};

// Every operation with a source that ends inside the subscribe call, one that ends later, and one
// that fails.
TEST_F(StreamTest, OperationsPassOnValuesEndAndError) {
  struct Case {
    const char* name;
    std::function<Stream<int>(Stream<int>)> operation;
    const char* whole;   // of 1, 2, 3
    const char* failed;  // of 1, 2 and an error
  };
  // Delay loses 1 and 2 on failure because the error does not wait behind them. First ends at 1,
  // before the source can fail, and Retry(1) means one attempt in all, so its error passes
  // straight through.
  const Case cases[] = {
      {"map", [](auto s) { return s.Map([](int i) { return i * 10; }); }, "10 20 30 end",
       "10 20 trouble"},
      {"map fails",
       [](auto s) { return s.Map([](int i) { return i < 2 ? i : throw Error("bad value"); }); },
       "1 bad value", "1 bad value"},
      {"filter", [](auto s) { return s.Filter([](int i) { return i != 1; }); }, "2 3 end",
       "2 trouble"},
      {"first", [](auto s) { return s.First(); }, "1 end", "1 end"},
      {"then",
       [](auto s) {
         // The null stream counts as one that has nothing to give: the merge still ends after its
         // other member.
         return s.Then([](int i) { return Stream<int>::Merge({Stream<int>::Of(i), nullptr}); });
       },
       "1 2 3 end", "1 2 trouble"},
      {"merge",
       [](auto s) {
         // With a limit of 1 the source is subscribed to only after Of(0) has ended, so 0 comes
         // first.
         return Stream<int>::Merge({Stream<int>::Of(0), s}, 1);
       },
       "0 1 2 3 end", "0 1 2 trouble"},
      {"delay", [](auto s) { return s.Delay(0); }, "1 2 3 end", "trouble"},
      {"retry", [](auto s) { return s.Retry(1); }, "1 2 3 end", "1 2 trouble"},
      {"at the end", [](auto s) { return s.AtEnd().Map([](Unit) { return 7; }); }, "7 end",
       "trouble"},
      {"as values", [](auto s) { return s.template As<Value>().template As<int>(); }, "1 2 3 end",
       "1 2 trouble"},
  };
  for (const Case& one : cases) {
    for (bool fails : {false, true}) {
      SCOPED_TRACE(one.name);
      const char* expected = fails ? one.failed : one.whole;
      // Takes the receiver as a callback, so the same values can feed an Observer or a Subject.
      auto play = [=](const auto& to) {
        to(1), to(2);
        if (!fails) to(3);
      };
      Listen(one.operation(Stream<int>::From([=](Observer<int> to) {
        play([&](int i) { to.Next(i); });
        fails ? to.Fail(Trouble()) : to.Complete();
        // A value after the end must not be heard; if it were, 99 would show up in the text.
        to.Next(99);
      })));
      // Gives operations that wait for a frame, such as Delay(0), their turn before the text is
      // compared.
      Frame::Run(0.1);
      EXPECT_EQ(Take(), expected) << "inside the call";

      Subject<int> subject;
      Listen(one.operation(subject));
      play([&](int i) { subject.Emit(i); });
      fails ? subject.Fail(Trouble()) : subject.Complete();
      subject.Emit(99);
      Frame::Run(0.1);
      EXPECT_EQ(Take(), expected) << "later";
      EXPECT_FALSE(subject.HasSubscribers());
    }
  }
}

TEST_F(StreamTest, SubjectsServeLateSubscribersByTheirKind) {
  Subject<int> plain;
  plain.Emit(1);
  // A plain subject keeps no values, so the 1 is lost, but it remembers its end: the second
  // listener gets "end" at once, hence "endend".
  Listen<int>(plain);
  EXPECT_EQ(Take(), "");
  plain.Complete();
  Listen<int>(plain);
  EXPECT_EQ(Take(), "endend");

  LatestSubject<int> latest(1);
  // Replaces the starting 1 before anyone listens, so a new subscriber is handed 2 and then hears
  // 3.
  latest.Emit(2);
  Listen<int>(latest);
  latest.Emit(3);
  EXPECT_EQ(Take(), "2 3 ");
  EXPECT_EQ(latest.Last(), 3);
  LatestSubject<std::string> asked("how are you");
  asked.Subscribe([&](const std::string& text) {
    // Emits from inside its own delivery. The nested call writes "well" first, then the outer one
    // goes on, and its text must still read "how are you" although a newer value is stored. The
    // condition stops the recursion.
    if (text != "well") asked.Emit("well");
    heard += text + " ";
  });
  EXPECT_EQ(Take(), "well how are you ");

  ResultSubject<int> result;
  Listen<int>(result);
  // The first value also completes a ResultSubject: 6 is ignored and a late listener still gets "5
  // end".
  result.Emit(5);
  result.Emit(6);
  Listen<int>(result);
  EXPECT_EQ(Take(), "5 end5 end");
  result = {};
  result.Fail(Trouble());
  Listen<int>(result);
  EXPECT_EQ(Take(), "trouble");
}

TEST_F(StreamTest, ASubscriptionEndsByDisposingWithItsObjectAndByItsOwnError) {
  Subject<int> subject;
  SceneObject* owner = SceneObject::Create("Owner");
  Subscription disposed = Listen<int>(subject);
  Listen<int>(subject).EndWith(owner);
  // Throws on the first value, which is reported once and ends this subscription alone: the second
  // Emit adds no error, and both listeners still hear 2.
  subject.Subscribe([](int) { throw Error("bad subscriber"); });
  {
    ExpectErrors errors;
    subject.Emit(1);
    subject.Emit(2);
    EXPECT_EQ(errors.Count(), 1);
  }
  EXPECT_EQ(Take(), "1 1 2 2 ");
  disposed.Dispose();
  // Counts owners: the subscriber's copy raises the count, and it must be back at 1 once the scene
  // object is destroyed.
  const auto held = std::make_shared<int>();
  subject.Subscribe([held](int) {}).EndWith(owner);
  owner->DestroyNow();
  EXPECT_EQ(held.use_count(), 1) << "what the subscriber held goes with the object";
  subject.Emit(3);
  subject.Complete();
  EXPECT_EQ(Take(), "");

  ExpectErrors errors;
  // With no error handler given, the failure is reported as an error and not dropped.
  Stream<int>::Failed(Trouble()).Subscribe();
  EXPECT_EQ(errors.Count(), 1);
}

TEST_F(StreamTest, MergeRunsAtMostSoManyAtOnceAndDisposingEndsThemAll) {
  std::vector<Subject<int>> subjects(3);
  // The streams made here stay tied to their subjects, so HasSubscribers shows which ones the
  // merge is running.
  std::vector<Stream<int>> streams(subjects.begin(), subjects.end());
  Subscription all = Listen(Stream<int>::Merge(streams, 2));
  auto running = [&] {
    std::string text;
    for (const auto& subject : subjects) text += subject.HasSubscribers() ? "x" : "-";
    return text;
  };
  EXPECT_EQ(running(), "xx-");
  // Frees one of the two places, and the third stream, waiting until now, takes it: "xx-" becomes
  // "x-x".
  subjects[1].Complete();
  EXPECT_EQ(running(), "x-x");
  subjects[2].Emit(4);
  all.Dispose();
  EXPECT_EQ(running(), "---");
  EXPECT_EQ(Take(), "4 ");
}

TEST_F(StreamTest, RetryWaitsAndGivesUp) {
  int attempts = 0;
  int errors = 0;
  auto source = Stream<int>::From([&](Observer<int> to) {
    ++attempts;
    to.Fail(Trouble());
  });
  // OnError sits before Retry and so sees all three failures, while Listen, behind it, hears only
  // the last.
  Listen(source.OnError([&](std::exception_ptr) { ++errors; }).Retry(3, 1));
  // Three frames make 0.75 s, short of the 1 s wait. The ten that follow bring the total to 3.25
  // s, enough for a fourth attempt if the limit of 3 did not hold.
  Frame::Run(0.25, 3);
  EXPECT_EQ(attempts, 1);
  Frame::Run(0.25, 10);
  EXPECT_EQ(attempts, 3);
  EXPECT_EQ(errors, 3);
  EXPECT_EQ(Take(), "trouble");
}

TEST_F(StreamTest, DelayCountsUnscaledTime) {
  // Scaled time stands still at 0, so a delay counted in it would not end. Unscaled, 0.25 s is too
  // early and 0.75 s is past the 0.5 s.
  Clock::SetTimeScale(0);
  Listen(Stream<int>::Of(1).Delay(0.5));
  Frame::Run(0.25);
  EXPECT_EQ(Take(), "");
  Frame::Run(0.25, 2);
  EXPECT_EQ(Take(), "1 end");
}

// Takes the stream by value because the coroutine keeps its parameters across waits; a reference
// could dangle. The history is only pointed to and must outlive the routine.
Routine Follow(Stream<int> stream, std::string* history) {
  try {
    std::optional<int> first = co_await FirstOf(stream);
    *history += first ? std::to_string(*first) : "none";
    // Waits on the stream anew, so a source that replays, such as Of(5), gives its value again and
    // the history reads "55". A failed stream throws at the first wait, and this one is not
    // reached.
    std::optional<int> last = co_await EndOf(stream);
    *history += last ? std::to_string(*last) : "none";
  } catch (const Error& error) {
    *history += error.what();
  }
}

TEST_F(StreamTest, WhatASubscriptionHoldsIsGivenBackOnce) {
  std::string history;
  // Runs on subscribing and returns the function that gives back. That one runs before the end or
  // error handler, so a handler already finds the resource released.
  const auto take = [&] {
    history += "take ";
    return [&] { history += "back "; };
  };
  const auto subscribe = [&](const Stream<int>& stream) {
    return stream.Holding(take).Subscribe([&](int) { history += "value "; },
                                          [&](std::exception_ptr) { history += "error "; },
                                          [&] { history += "end "; });
  };
  subscribe(Stream<int>::Of(1));
  EXPECT_EQ(std::exchange(history, {}), "take value back end ");

  Subject<int> failing;
  subscribe(failing);
  failing.Fail(std::make_exception_ptr(Error("no")));
  EXPECT_EQ(std::exchange(history, {}), "take back error ");

  Subject<int> disposed;
  const Subscription subscription = subscribe(disposed);
  disposed.Emit(1);
  subscription.Dispose();
  // Neither a second Dispose nor a later Complete may add another "back", and no "end" follows a
  // disposal.
  subscription.Dispose();
  disposed.Complete();
  EXPECT_EQ(history, "take value back ");
}

TEST_F(StreamTest, ARoutineWaitsForTheFirstValueOrTheEnd) {
  Subject<int> subject;
  Schedule::StartForProcess(Follow(subject, &heard));
  Frame::Run(0.1);
  subject.Emit(1);
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "1");
  // The routine is past its first wait and now needs the end, so nothing is written yet; on
  // completion only the last value, 3, counts.
  subject.Emit(2);
  subject.Emit(3);
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "");
  subject.Complete();
  Frame::Run(0.1);
  EXPECT_EQ(Take(), "3");
  Schedule::StartForProcess(Follow(Stream<int>::Of(5), &heard));
  EXPECT_EQ(Take(), "55");
  Schedule::StartForProcess(Follow(Stream<int>::Failed(Trouble()), &heard));
  EXPECT_EQ(Take(), "trouble");
}

TEST_F(StreamTest, ScriptsSubscribeToStreamsOfAnyType) {
  RegisterEngine();
  Subject<std::string> subject;
  Value stream = subject.AsStream();
  std::string got;
  // Stands in for a script function: arguments come as Values, and a Value must be returned even
  // when there is nothing to say.
  Value next = Function([&](std::span<const Value> given) {
    got += given[0].To<std::string>();
    return Value();
  });
  const ClassInfo& info = *stream.AsReference()->type;
  EXPECT_EQ(info.name, "Stream");
  Value subscription =
      ClassInfo::Call(*stream.AsReference(), info.FindOperations("Subscribe"), std::span(&next, 1));
  subject.Emit("a");
  subscription.To<Subscription>().Dispose();
  subject.Emit("b");
  EXPECT_EQ(got, "a");

  // Turned back into its typed form, the stream is still fed by the same subject. The "b" is
  // missing since the first subscription was disposed of before it.
  stream.To<Stream<std::string>>().Subscribe([&](const std::string& text) { got += text; });
  subject.Emit("c");
  EXPECT_EQ(got, "ac");
}

}  // namespace
