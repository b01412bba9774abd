#pragma once

// Streams tell what arrives later: answers, loaded resources, clicks. A stream gives values, then
// one completion or one error, then silence. All of it happens on the main thread.
//
//   Subscription sub = cache.LoadBundle("Enemy").Subscribe([=](const Bundle& bundle) { ... });
//   sub.EndWith(*this);        // nothing arrives for a destroyed object
//   co_await EndOf(stream);    // in a routine, see StreamWait.h
//
// A stream may deliver INSIDE the subscribe call, when its result is there already. Set your
// waiting flags before you subscribe.
//
// Sources of values are subjects, which code emits to, and cold streams (Of, From, OnPool), which
// do their work anew for each subscriber and nothing before. A subscriber that throws loses its
// subscription; the others still get the value. An error that nobody handles is logged.

#include <string>
#include <type_traits>
#include <utility>

#include "engine/object/Value.h"
#include "engine/stream/StreamCore.h"

namespace engine {

// The value of streams that only tell that something has happened.
struct Unit {
  friend bool operator==(Unit, Unit) { return true; }
};

class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(const stream::LinkPointer& link) : link_(link) {}

  void Dispose() const {
    if (auto link = link_.lock()) link->End();
  }
  // Ends the subscription, without completion, when the object is destroyed.
  const Subscription& EndWith(Ref<Object> life) const {
    auto link = link_.lock();
    if (link) life ? life->Bind(link) : link->End();
    return *this;
  }
  bool IsOver() const {
    auto link = link_.lock();
    return !link || link->IsOver();
  }

 private:
  std::weak_ptr<stream::Link> link_;
};

// What a cold stream reports to; see Stream::From. Copy it to wherever the work goes on.
template <class T>
class Observer {
 public:
  explicit Observer(stream::LinkPointer link) : link_(std::move(link)) {}
  void Next(T value) const { link_->Next(std::make_shared<const T>(std::move(value))); }
  void Fail(std::exception_ptr error) const { link_->Fail(error); }
  void Complete() const { link_->Complete(); }
  bool IsOver() const { return link_->IsOver(); }  // nobody listens any more

 private:
  stream::LinkPointer link_;
};

template <class T>
class Stream {
 public:
  using Type = T;

  // None: it completes at once when it is subscribed to.
  Stream() = default;
  Stream(std::nullptr_t) {}
  explicit Stream(stream::Source source) : source_(std::move(source)) {}
  explicit operator bool() const { return source_ != nullptr; }

  // --- cold sources ---
  static Stream Of(T value) {
    return From([value = std::move(value)](const Observer<T>& to) {
      to.Next(value);
      to.Complete();
    });
  }
  static Stream Failed(std::exception_ptr error) {
    return From([error](const Observer<T>& to) { to.Fail(error); });
  }
  static Stream From(std::function<void(Observer<T>)> work) {
    return Stream(stream::MakeSource(
        [work = std::move(work)](const stream::LinkPointer& to) { work(Observer<T>(to)); }));
  }
  // Does the work on a pool thread. It must not touch objects of the engine.
  static Stream OnPool(std::function<T()> work) {
    return Stream(stream::OnPool(
        [work = std::move(work)]() -> stream::Item { return std::make_shared<const T>(work()); }));
  }
  // All values of the streams, of which at most `atOnce` run at the same time.
  static Stream Merge(const std::vector<Stream>& streams, int atOnce = 1 << 30) {
    std::vector<stream::Source> sources;
    for (const Stream& one : streams) sources.push_back(one.source_);
    return Stream(stream::Merge(std::move(sources), atOnce));
  }

  // `next` takes a value, or nothing.
  template <class F = std::nullptr_t>
  Subscription Subscribe(F next = {}, std::function<void(std::exception_ptr)> failed = {},
                         std::function<void()> completed = {}) const {
    stream::Handlers handlers{{}, std::move(failed), std::move(completed)};
    if constexpr (std::is_invocable_v<F&, const T&>) {
      handlers.next = [next](const stream::Item& item) mutable { next(Get(item)); };
    } else if constexpr (!std::is_same_v<F, std::nullptr_t>) {
      handlers.next = [next](const stream::Item&) mutable { next(); };
    }
    return Subscription(stream::Subscribe(source_, std::move(handlers)));
  }

  // --- operations; each gives a new stream ---
  template <class F>
  auto Map(F change) const {
    using R = std::invoke_result_t<F&, const T&>;
    return Stream<R>(
        stream::Map(source_, [change](const stream::Item& item) mutable -> stream::Item {
          return std::make_shared<const R>(change(Get(item)));
        }));
  }
  Stream Filter(std::function<bool(const T&)> keep) const {
    return Stream(stream::Filter(
        source_, [keep = std::move(keep)](const stream::Item& item) { return keep(Get(item)); }));
  }
  Stream First() const { return Stream(stream::First(source_)); }
  // For each value, what the stream that `next` makes of it gives.
  template <class F>
  auto Then(F next) const {
    using R = std::invoke_result_t<F&, const T&>;
    return R(stream::Then(source_, [next](const stream::Item& item) mutable -> stream::Source {
      return next(Get(item)).source_;
    }));
  }
  // Subscribes again after an error, `seconds` later, until so many attempts have failed.
  Stream Retry(int attempts, double seconds = 0) const {
    return Stream(stream::Retry(source_, attempts, seconds));
  }
  // Calls `look` with an error before the subscriber gets it.
  Stream OnError(std::function<void(std::exception_ptr)> look) const {
    return Stream(stream::OnError(source_, std::move(look)));
  }
  // Values and completion come so many unscaled seconds later; an error comes at once.
  Stream Delay(double seconds) const { return Stream(stream::Delay(source_, seconds)); }
  // One value, when this stream completes.
  Stream<Unit> AtEnd() const {
    return Stream<Unit>(stream::AtEnd(source_, std::make_shared<const Unit>()));
  }
  // For each subscription, calls `take`, and calls what that returns once, when the subscription is
  // over: before the subscriber hears of the end, or when it ends the subscription itself.
  Stream Holding(std::function<std::function<void()>()> take) const {
    return Stream(stream::Hold(source_, std::move(take)));
  }
  // The same stream with its values as another type: a base class, a Unit, or an engine::Value.
  template <class U>
  Stream<U> As() const {
    if constexpr (std::is_same_v<T, U>) {
      return *this;
    } else if constexpr (std::is_same_v<U, Unit>) {
      return Map([](const T&) { return Unit(); });
    } else if constexpr (std::is_same_v<T, Value>) {
      return Map([](const Value& value) { return value.template To<U>(); });
    } else {
      return Map([](const T& value) { return U(value); });
    }
  }

 private:
  template <class>
  friend class Stream;
  static const T& Get(const stream::Item& item) { return *static_cast<const T*>(item.get()); }

  stream::Source source_;
};

// A subject is a handle: copies are the same subject.
template <class T, stream::SubjectKind kind>
class SubjectOf {
 public:
  SubjectOf() : core_(std::make_shared<stream::SubjectCore>(kind)) {}

  void Emit(T value) const { Core()->Next(std::make_shared<const T>(std::move(value))); }
  void Emit() const requires std::is_same_v<T, Unit> { Emit(Unit()); }
  void Fail(std::exception_ptr error) const { Core()->Fail(error); }
  void Complete() const { Core()->Complete(); }
  bool HasSubscribers() const { return core_->HasSubscribers(); }

  Stream<T> AsStream() const {
    return Stream<T>(
        stream::MakeSource([core = core_](const stream::LinkPointer& link) { core->Add(link); }));
  }
  operator Stream<T>() const { return AsStream(); }
  template <class... Handlers>
  Subscription Subscribe(Handlers&&... handlers) const {
    return AsStream().Subscribe(std::forward<Handlers>(handlers)...);
  }

 protected:
  // A subscriber may replace or destroy the subject that calls it.
  std::shared_ptr<stream::SubjectCore> Core() const { return core_; }
  std::shared_ptr<stream::SubjectCore> core_;
};

template <class T>
using Subject = SubjectOf<T, stream::SubjectKind::Plain>;

// Emitting its one value completes it. Late subscribers get the same value, or the same error.
template <class T>
using ResultSubject = SubjectOf<T, stream::SubjectKind::Result>;

// Gives each new subscriber its last value at once.
template <class T>
class LatestSubject : public SubjectOf<T, stream::SubjectKind::KeepsLast> {
 public:
  explicit LatestSubject(T first) { this->Emit(std::move(first)); }
  const T& Last() const { return *static_cast<const T*>(this->core_->Last().get()); }
};

inline Stream<Unit> Done() { return Stream<Unit>::Of({}); }

// Scripts and by-name calls see every stream as a stream of values; see ScriptStream.h.
Value StreamToValue(Stream<Value> stream);
Stream<Value> StreamFromValue(const Value& value);

template <class T>
struct Convert<Stream<T>> {
  static Value From(const Stream<T>& stream) {
    return stream ? StreamToValue(stream.template As<Value>()) : Value();
  }
  static Stream<T> To(const Value& value) { return StreamFromValue(value).template As<T>(); }
};

}  // namespace engine
