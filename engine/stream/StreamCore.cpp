/*
 * Carries values from sources to subscribers without knowing their type. A source is a function
 * that is called with a Link for each subscription; an operation such as Map makes a source that,
 * through Feed, puts an inner link between its own source and the subscriber's link. Values,
 * errors and completion go down from link to link, while End goes up, so that a subscriber that
 * leaves stops what feeds it. Nothing here is locked: links belong to the main thread, and OnPool
 * sends only its work elsewhere.
 */
#include "engine/stream/StreamCore.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/stream/Pool.h"

namespace engine::stream {

// --- one subscriber ---

// A handler may end its own subscription: it is destroyed when it has returned.
template <class Callback>
void Link::Run(Callback callback) {
  // A handler may drop the last pointer to this link, which must live until the count below is
  // settled.
  LinkPointer self = shared_from_this();
  ++running_;
  try {
    callback();
  } catch (...) {
    std::exception_ptr error = std::current_exception();
    // Asked before End, which sets over_. An inner link hands the exception down as a failure; a
    // link that is over already, as in Fail without a handler, has it reported.
    bool passOn = inner_ && !over_ && handlers_.failed;
    End();
    if (passOn) {
      handlers_.failed(error);
    } else {
      ReportError(error, "stream subscriber");
    }
  }
  // Only the outermost call clears the handlers. They are moved out first, since destroying what
  // they captured can run code that comes back to this link.
  if (--running_ == 0 && over_) Handlers ended = std::exchange(handlers_, {});
}

void Link::Next(const Item& item) {
  if (over_) return;
  if (handlers_.next) Run([&] { handlers_.next(item); });
}

void Link::Fail(std::exception_ptr error) {
  if (over_) return;
  Run([&] {
    // Ended before the handler is called, so that a value or a second end that the handler causes
    // is ignored.
    End();
    if (!handlers_.failed) std::rethrow_exception(error);
    handlers_.failed(error);
  });
}

void Link::Complete() {
  if (over_) return;
  Run([&] {
    End();
    if (handlers_.completed) handlers_.completed();
  });
}

void Link::End() {
  if (over_) return;
  over_ = true;
  for (const std::weak_ptr<Link>& source : std::exchange(sources_, {})) {
    if (LinkPointer link = source.lock()) link->End();
  }
  if (running_ == 0) Handlers ended = std::exchange(handlers_, {});
}

void Link::FedBy(const LinkPointer& source) {
  if (over_) return source->End();
  // Without this, a Then or Retry that lives long would gather a dead entry for each value or
  // attempt.
  std::erase_if(sources_, [](const std::weak_ptr<Link>& link) { return link.expired(); });
  sources_.push_back(source);
}

// --- sources ---

namespace {

void Connect(const Source& source, const LinkPointer& link) {
  if (!source || link->IsOver()) return link->Complete();
  try {
    (*source)(link);
  } catch (...) {
    link->Fail(std::current_exception());
  }
}

// Subscribes to a source on behalf of `to`. What is not given is passed on.
void Feed(const LinkPointer& to, const Source& source, Handlers handlers) {
  if (!handlers.next) handlers.next = [to](const Item& item) { to->Next(item); };
  if (!handlers.failed) handlers.failed = [to](std::exception_ptr error) { to->Fail(error); };
  if (!handlers.completed) handlers.completed = [to] { to->Complete(); };
  auto link = std::make_shared<Link>(std::move(handlers), true);
  // Linked before the source runs, since it may deliver at once and the subscriber may end in the
  // middle of that.
  to->FedBy(link);
  Connect(source, link);
}

}  // namespace

Source MakeSource(std::function<void(const LinkPointer&)> onSubscribe) {
  return std::make_shared<const std::function<void(const LinkPointer&)>>(std::move(onSubscribe));
}

LinkPointer Subscribe(const Source& source, Handlers handlers) {
  auto link = std::make_shared<Link>(std::move(handlers), false);
  Connect(source, link);
  return link;
}

Source Map(Source source, std::function<Item(const Item&)> change) {
  return MakeSource([=](const LinkPointer& to) {
    Feed(to, source, {[=](const Item& item) { to->Next(change(item)); }, {}, {}});
  });
}

Source Filter(Source source, std::function<bool(const Item&)> keep) {
  return MakeSource([=](const LinkPointer& to) {
    auto next = [=](const Item& item) {
      if (keep(item)) to->Next(item);
    };
    Feed(to, source, {next, {}, {}});
  });
}

Source First(Source source) {
  return MakeSource([=](const LinkPointer& to) {
    auto next = [=](const Item& item) {
      to->Next(item);
      to->Complete();
    };
    Feed(to, source, {next, {}, {}});
  });
}

Source Then(Source source, std::function<Source(const Item&)> next) {
  return MakeSource([=](const LinkPointer& to) {
    // Counts the source itself and each stream in progress. Two values and then the end of the
    // source give 1, 2, 3, 2 if both streams outlast it; their ends bring it to 0.
    auto open = std::make_shared<int>(1);
    auto completed = [=] {
      if (--*open == 0) to->Complete();
    };
    auto follow = [=](const Item& item) {
      ++*open;
      Feed(to, next(item), {{}, {}, completed});
    };
    Feed(to, source, {follow, {}, completed});
  });
}

namespace {

struct Merging : std::enable_shared_from_this<Merging> {
  LinkPointer to;
  std::vector<Source> sources;
  size_t next = 0;
  int free = 0;
  bool starting = false;

  // A source may end while it is being subscribed to: the loop then goes on, without recursion.
  void Start() {
    if (starting) return;
    starting = true;
    // With three sources and two at once, free goes 2, 1, 0 and the loop stops; the first to end
    // makes it 1, and the third starts.
    while (free > 0 && next < sources.size() && !to->IsOver()) {
      --free;
      Feed(to, sources[next++], {{}, {}, [self = shared_from_this()] { self->Ended(); }});
    }
    starting = false;
  }

  void Ended() {
    ++free;
    ++ended;
    if (ended == sources.size()) return to->Complete();
    Start();
  }
  size_t ended = 0;
};

}  // namespace

Source Merge(std::vector<Source> sources, int atOnce) {
  return MakeSource([=](const LinkPointer& to) {
    if (sources.empty()) return to->Complete();
    auto merging = std::make_shared<Merging>();
    merging->to = to;
    merging->sources = sources;
    // With 0 free, no source would start and the stream would never end.
    merging->free = std::max(atOnce, 1);
    merging->Start();
  });
}

namespace {

// The attempt made here is counted: 3 allows two more after it. Values that a failed attempt gave
// have been passed on and may come again.
void Attempt(const LinkPointer& to, const Source& source, int attempts, double seconds) {
  auto failed = [=](std::exception_ptr error) {
    if (attempts <= 1) return to->Fail(error);
    Schedule::CallUnscaled(seconds, [=] {
      if (!to->IsOver()) Attempt(to, source, attempts - 1, seconds);
    });
  };
  Feed(to, source, {{}, failed, {}});
}

}  // namespace

Source Retry(Source source, int attempts, double seconds) {
  return MakeSource([=](const LinkPointer& to) { Attempt(to, source, attempts, seconds); });
}

Source OnError(Source source, std::function<void(std::exception_ptr)> look) {
  return MakeSource([=](const LinkPointer& to) {
    auto failed = [=](std::exception_ptr error) {
      look(error);
      to->Fail(error);
    };
    Feed(to, source, {{}, failed, {}});
  });
}

// An error is not delayed, so it overtakes waiting values. Those find the link over and are
// dropped.
Source Delay(Source source, double seconds) {
  return MakeSource([=](const LinkPointer& to) {
    auto next = [=](const Item& item) { Schedule::CallUnscaled(seconds, [=] { to->Next(item); }); };
    auto completed = [=] { Schedule::CallUnscaled(seconds, [=] { to->Complete(); }); };
    Feed(to, source, {next, {}, completed});
  });
}

namespace {

class Held {
 public:
  explicit Held(std::function<void()> giveBack) : giveBack_(std::move(giveBack)) {}
  Held(const Held&) = delete;
  Held& operator=(const Held&) = delete;
  ~Held() { GiveBack(); }
  void GiveBack() {
    // Emptied before the call, so that GiveBack followed by the destructor gives back once.
    if (auto giveBack = std::exchange(giveBack_, nullptr)) giveBack();
  }

 private:
  std::function<void()> giveBack_;
};

}  // namespace

Source Hold(Source source, std::function<std::function<void()>()> take) {
  return MakeSource([=](const LinkPointer& to) {
    // Lives in the handlers, which go when the subscription is over.
    auto held = std::make_shared<Held>(take());
    auto failed = [=](std::exception_ptr error) {
      held->GiveBack();
      to->Fail(error);
    };
    auto completed = [=] {
      held->GiveBack();
      to->Complete();
    };
    Feed(to, source, {{}, failed, completed});
  });
}

Source AtEnd(Source source, Item item) {
  return MakeSource([=](const LinkPointer& to) {
    auto completed = [=] {
      to->Next(item);
      to->Complete();
    };
    // An empty next would be filled in by Feed and let the values through.
    Feed(to, source, {[](const Item&) {}, {}, completed});
  });
}

Source OnPool(std::function<Item()> work) {
  return MakeSource([=](const LinkPointer& to) {
    // The pool thread writes it, and the main thread reads it afterwards. If the subscription ends
    // meanwhile, the work still runs and its result is dropped.
    auto result = std::make_shared<Item>();
    Pool::Run([=] { *result = work(); },
              [=](std::exception_ptr error) {
                if (error) return to->Fail(error);
                to->Next(*result);
                to->Complete();
              });
  });
}

// --- subjects ---

void SubjectCore::Next(Item item) {
  if (over_) return;
  if (kind_ != SubjectKind::Plain) last_ = item;
  if (kind_ == SubjectKind::Result) return Complete();
  // A copy, since a subscriber may add links or end the subject. A link added now gets this value
  // from Add if the subject keeps it, not from this loop.
  for (const LinkPointer& link : std::vector(links_)) link->Next(item);
}

void SubjectCore::Fail(std::exception_ptr error) {
  if (std::exchange(over_, true)) return;
  error_ = error;
  for (const LinkPointer& link : std::exchange(links_, {})) link->Fail(error);
}

void SubjectCore::Complete() {
  if (std::exchange(over_, true)) return;
  for (const LinkPointer& link : std::exchange(links_, {})) {
    if (kind_ == SubjectKind::Result && last_) link->Next(last_);
    link->Complete();
  }
}

void SubjectCore::Add(const LinkPointer& link) {
  if (over_ && error_) return link->Fail(error_);
  if (over_) {
    // Only a Result repeats its value after the end; KeepsLast then gives the completion alone.
    if (last_ && kind_ == SubjectKind::Result) link->Next(last_);
    return link->Complete();
  }
  std::erase_if(links_, [](const LinkPointer& old) { return old->IsOver(); });
  // In the list before it gets the last value, so that it also hears what it emits in answer.
  links_.push_back(link);
  // Held, since the subscriber may answer its first value with the next one.
  const Item last = last_;
  if (last) link->Next(last);
}

bool SubjectCore::HasSubscribers() const {
  return std::any_of(links_.begin(), links_.end(),
                     [](const LinkPointer& link) { return !link->IsOver(); });
}

}  // namespace engine::stream
