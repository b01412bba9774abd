/*
 * Runs web requests that are started once and then moved on by repeated Poll() calls. A WebRequest
 * is a handle that shares one Transfer with its copies; the list of running ones holds only weak
 * references, so a transfer ends with its last handle. Answers come from the network, or from a
 * function set by AnswerWith(); either way Poll() finds the transfer done, closes its connection
 * and runs its callback. The shared list has no lock.
 */
#include "engine/web/WebRequest.h"

#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

#include "engine/frame/Callback.h"
#include "engine/system/Clock.h"
#include "engine/web/Transfer.h"

namespace engine {
namespace {

struct State {
  std::vector<std::weak_ptr<WebRequest::Transfer>> running;
  std::function<std::optional<WebAnswer>(const WebCall&)> server;
};

State& Requests() {
  static State state;
  return state;
}

const WebAnswer& AnswerOf(const std::shared_ptr<WebRequest::Transfer>& transfer) {
  // Lets the getters return references even for a request made by the default constructor.
  static const WebAnswer none;
  return transfer ? transfer->answer : none;
}

void AskServer(WebRequest::Transfer& transfer) {
  // A copy: the server may replace itself while it answers.
  const auto server = Requests().server;
  if (!server) return;
  // No answer yet leaves `done` unset, so the next Poll() asks again.
  if (std::optional<WebAnswer> answer = server(transfer.call)) {
    transfer.answer = std::move(*answer);
    if (transfer.answer.error.empty()) transfer.answer.error = HttpError(transfer.answer.status);
    transfer.done = true;
  }
}

void Finish(WebRequest::Transfer& transfer) {
  transfer.connection.reset();
  // Moved out first: it runs at most once, and what it captured is freed afterwards, even a handle
  // to this very request.
  const auto callback = std::exchange(transfer.whenDone, nullptr);
  if (callback) Guarded("end of a web request", nullptr, callback);
}

}  // namespace

std::string HttpError(int status, std::string_view reason) {
  if (status >= 200 && status <= 299) return {};
  return std::to_string(status) + (reason.empty() ? "" : " ") + std::string(reason);
}

WebRequest::WebRequest(WebCall call) : transfer_(std::make_shared<Transfer>()) {
  // The call must be in place before Connect(), which hands the library a pointer into its body.
  transfer_->call = std::move(call);
  if (!Requests().server) transfer_->connection = Network::Connect(*transfer_);
  Requests().running.push_back(transfer_);
}

WebRequest WebRequest::Get(std::string address, WebHeaders headers) {
  return WebRequest({"GET", std::move(address), std::move(headers), {}});
}

WebRequest WebRequest::Post(std::string address, std::string body, WebHeaders headers) {
  return WebRequest({"POST", std::move(address), std::move(headers), std::move(body)});
}

bool WebRequest::IsDone() const { return transfer_ && transfer_->done; }

float WebRequest::Progress() const {
  if (IsDone()) return 1;
  if (!transfer_ || transfer_->expected == 0) return 0;
  const double part =
      static_cast<double>(transfer_->answer.body.size()) / static_cast<double>(transfer_->expected);
  return static_cast<float>(std::min(part, 1.0));
}

int WebRequest::Status() const { return AnswerOf(transfer_).status; }
const std::string& WebRequest::Error() const { return AnswerOf(transfer_).error; }
const std::string& WebRequest::Body() const { return AnswerOf(transfer_).body; }
const WebHeaders& WebRequest::Headers() const { return AnswerOf(transfer_).headers; }

std::string_view WebRequest::Header(std::string_view upperCaseName) const {
  for (const auto& [name, value] : Headers()) {
    if (name == upperCaseName) return value;
  }
  return {};
}

// Has to come before the Poll() that finds the request done; after that the transfer is off the
// list.
void WebRequest::WhenDone(std::function<void()> callback) {
  if (transfer_) transfer_->whenDone = std::move(callback);
}

void WebRequest::PollFor(double seconds) {
  const double end = Clock::RealtimeSinceStartup() + seconds;
  while (Poll() && Clock::RealtimeSinceStartup() < end) {
    if (!Network::AwaitNearServer()) return;
  }
}

bool WebRequest::Poll() {
  Network::Poll();
  size_t left = 0;
  // Callbacks may start requests and drop any of them: what they start is for the next call.
  std::vector<std::weak_ptr<Transfer>> running = std::move(Requests().running);
  Requests().running.clear();
  for (const std::weak_ptr<Transfer>& entry : running) {
    // Keeps the transfer alive while its callback runs, even if that drops the last handle.
    const std::shared_ptr<Transfer> transfer = entry.lock();
    if (!transfer) continue;
    if (!transfer->connection) AskServer(*transfer);
    if (transfer->done) {
      Finish(*transfer);
    } else {
      Requests().running.push_back(transfer);
      ++left;
    }
  }
  // If three were running, one ended and its callback started two, the list holds 4 and `left` is
  // 2: true.
  return Requests().running.size() > left;
}

bool WebRequest::WaitUntil(double end) const {
  while (transfer_ && !IsDone() && Clock::RealtimeSinceStartup() < end) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Runs the callbacks of other requests too.
    Poll();
  }
  return IsDone();
}

// Requests that already have a connection stay with the network.
void WebRequest::AnswerWith(std::function<std::optional<WebAnswer>(const WebCall&)> server) {
  Requests().server = std::move(server);
}

}  // namespace engine
