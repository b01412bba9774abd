#pragma once

// The half of Stream.h that does not depend on the type of the values. Game code uses Stream.h.

#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/Ref.h"

namespace engine::stream {

using Item = std::shared_ptr<const void>;

struct Handlers {
  std::function<void(const Item&)> next;
  std::function<void(std::exception_ptr)> failed;
  std::function<void()> completed;
};

// One subscriber: values, then one completion or one error, then silence. The source holds it, and
// it knows what feeds it, so that ending it ends those as well.
class Link : public Bound, public std::enable_shared_from_this<Link> {
 public:
  // An exception of an inner link is a failure of the stream; that of a subscriber is its own.
  Link(Handlers handlers, bool inner) : handlers_(std::move(handlers)), inner_(inner) {}

  void Next(const Item& item);
  void Fail(std::exception_ptr error);
  void Complete();
  void End() override;
  bool IsOver() const { return over_; }
  void FedBy(const std::shared_ptr<Link>& source);

 private:
  template <class Callback>
  void Run(Callback callback);

  Handlers handlers_;
  std::vector<std::weak_ptr<Link>> sources_;
  int running_ = 0;
  bool inner_;
  bool over_ = false;
};

using LinkPointer = std::shared_ptr<Link>;
// What a stream does for each new subscriber.
using Source = std::shared_ptr<const std::function<void(const LinkPointer&)>>;

Source MakeSource(std::function<void(const LinkPointer&)> onSubscribe);
LinkPointer Subscribe(const Source& source, Handlers handlers);

Source Map(Source source, std::function<Item(const Item&)> change);
Source Filter(Source source, std::function<bool(const Item&)> keep);
Source First(Source source);
Source Then(Source source, std::function<Source(const Item&)> next);
Source Merge(std::vector<Source> sources, int atOnce);
Source Retry(Source source, int attempts, double seconds);
Source OnError(Source source, std::function<void(std::exception_ptr)> look);
Source Delay(Source source, double seconds);
Source AtEnd(Source source, Item item);
Source Hold(Source source, std::function<std::function<void()>()> take);
Source OnPool(std::function<Item()> work);

enum class SubjectKind { Plain, KeepsLast, Result };

class SubjectCore {
 public:
  explicit SubjectCore(SubjectKind kind, Item last = {}) : kind_(kind), last_(std::move(last)) {}
  void Next(Item item);
  void Fail(std::exception_ptr error);
  void Complete();
  void Add(const LinkPointer& link);
  const Item& Last() const { return last_; }
  bool HasSubscribers() const;

 private:
  SubjectKind kind_;
  Item last_;
  std::vector<LinkPointer> links_;
  std::exception_ptr error_;
  bool over_ = false;
};

}  // namespace engine::stream
