/*
 * Runs an httplib server on the loopback address and passes its requests on as engine::WebCall.
 * The constructor already binds the port, so Address is valid before Serve. Serve sets up the
 * checks and routes, then blocks until Stop is called from another thread.
 */
#include "tools/gameserver/HttpFront.h"

#include <chrono>
#include <mutex>
#include <thread>

#include <fcntl.h>
#include <httplib.h>

#include "engine/system/Error.h"

namespace gameserver {
namespace {

constexpr const char* kLoopback = "127.0.0.1";

// The body stays unread, so the connection cannot be used again.
void TurnAway(httplib::Response& response, int status, const char* reason) {
  response.status = status;
  response.set_header("Connection", "close");
  response.set_content(reason, "text/plain");
}

}  // namespace

HttpFront::HttpFront() : http_(std::make_unique<httplib::Server>()) {
  // Programs started by this process would otherwise inherit the socket and could keep the port
  // taken.
  http_->set_socket_options([](int socket) { fcntl(socket, F_SETFD, FD_CLOEXEC); });
  http_->set_payload_max_length(kLongestBody);
  http_->set_tcp_nodelay(true);
  // What is left of a refused body must never be read as the next request.
  http_->set_keep_alive_max_count(1);
  const int port = http_->bind_to_any_port(kLoopback);
  if (port < 0) throw engine::Error("There is no free port for the game server");
  host_ = std::string(kLoopback) + ":" + std::to_string(port);
}

// Stands here because httplib::Server is only declared in the header, and unique_ptr needs the
// whole type to delete it.
HttpFront::~HttpFront() = default;

void HttpFront::Serve(const Answer& answer) {
  using Handled = httplib::Server::HandlerResponse;
  // Runs before routing, and so before a body is read. The host must match with its port: a page
  // that reaches this machine under another name sends that name and is refused.
  http_->set_pre_routing_handler([&](const httplib::Request& request, httplib::Response& response) {
    const bool isOwnOrigin =
        !request.has_header("Origin") || request.get_header_value("Origin") == "http://" + host_;
    if (request.get_header_value("Host") != host_ || !isOwnOrigin) {
      TurnAway(response, 403, "This server answers its own game only");
    } else if ((request.method != "GET" && request.method != "POST") ||
               request.is_multipart_form_data() || !request.target.starts_with('/')) {
      TurnAway(response, 400, "The game sends no such request");
    } else {
      return Handled::Unhandled;
    }
    return Handled::Handled;
  });

  // httplib answers on several threads. The handlers hold references to this mutex and to pass,
  // which stay valid because listen_after_bind keeps Serve from returning.
  std::mutex oneAtATime;
  const auto pass = [&](const httplib::Request& request, std::string body,
                        httplib::Response& response) {
    // Address ends in a slash, so the target gives up its first one; the check above made sure
    // that it has one.
    engine::WebCall call{request.method, Address() + request.target.substr(1), {}, std::move(body)};
    call.headers.assign(request.headers.begin(), request.headers.end());
    const std::lock_guard lock(oneAtATime);
    engine::WebAnswer answered = answer(call);
    response.status = answered.status;
    response.body = std::move(answered.body);
    for (const auto& [name, value] : answered.headers) response.set_header(name, value);
  };
  http_->Get(".*", [&](const httplib::Request& request, httplib::Response& response) {
    pass(request, {}, response);
  });
  http_->Post(".*", [&](const httplib::Request& request, httplib::Response& response,
                        const httplib::ContentReader& read) {
    std::string body;
    // Returning false stops the reading, so at most one piece beyond the limit is held.
    const bool isWhole = read([&](const char* bytes, size_t count) {
      return body.append(bytes, count).size() <= kLongestBody;
    });
    if (!isWhole) return TurnAway(response, 413, "The body is too long, or damaged");
    pass(request, std::move(body), response);
  });
  http_->listen_after_bind();
}

// A stop before the server listens would be lost, so this waits for it. Serve must therefore be
// running or about to run, or the wait has no end.
void HttpFront::Stop() {
  while (!http_->is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  http_->stop();
}

}  // namespace gameserver
