/*
 * Checks that a request to an HTTPS server with a self-signed certificate fails before any of it
 * is sent. The server makes its key and certificate in memory, listens on a free loopback port and
 * handles one connection on its own thread. The test polls the request until it is done, then
 * looks at both sides: the client's error and whether the server received anything.
 */
#include <atomic>
#include <chrono>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/web/WebRequest.h"

namespace engine {
namespace {

// A server for "localhost" with a certificate that it has signed itself.
class SelfSignedServer {
 public:
  SelfSignedServer() : listener_(::socket(AF_INET, SOCK_STREAM, 0)) {
    key_.reset(EVP_EC_gen("P-256"));
    // Valid from an hour ago until an hour from now, so the dates give the client no reason to
    // refuse.
    X509_gmtime_adj(X509_getm_notBefore(certificate_.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate_.get()), 3600);
    X509_set_pubkey(certificate_.get(), key_.get());
    X509_NAME* name = X509_get_subject_name(certificate_.get());
    const auto* host = reinterpret_cast<const unsigned char*>("localhost");
    // The name matches the host in Address, which leaves the unknown signer as the reason for a
    // refusal.
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, host, -1, -1, 0);
    // Issuer and subject are the same, which makes the certificate self-signed. The signature
    // covers these fields, so it has to come after them.
    X509_set_issuer_name(certificate_.get(), name);
    X509_sign(certificate_.get(), key_.get(), EVP_sha256());
    SSL_CTX_use_certificate(context_.get(), certificate_.get());
    SSL_CTX_use_PrivateKey(context_.get(), key_.get());

    sockaddr_in address{};
    // The port stays zero, so the system picks a free one, and getsockname reads it back for
    // Address.
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ::bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(listener_, 1);
    ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    // Started last, since the thread uses the context and the listening socket at once.
    thread_ = std::thread([this] { Serve(); });
  }

  ~SelfSignedServer() {
    ::shutdown(listener_, SHUT_RDWR);
    // The shutdown wakes a thread that still waits in accept, so the join also ends when no client
    // ever came.
    thread_.join();
    ::close(listener_);
  }

  std::string Address() const { return "https://localhost:" + std::to_string(port_) + "/"; }
  bool WasTrusted() const { return trusted_; }

 private:
  void Serve() {
    const int connection = ::accept(listener_, nullptr, nullptr);
    if (connection < 0) return;
    const std::unique_ptr<SSL, void (*)(SSL*)> tls(SSL_new(context_.get()), SSL_free);
    SSL_set_fd(tls.get(), connection);
    char request[4096];
    // Both must succeed: the client finishes the handshake and sends at least one byte. A client
    // that breaks off leaves the flag false.
    if (SSL_accept(tls.get()) == 1 && SSL_read(tls.get(), request, sizeof request) > 0) {
      trusted_ = true;
      const std::string answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
      SSL_write(tls.get(), answer.data(), static_cast<int>(answer.size()));
    }
    ::close(connection);
  }

  std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key_{nullptr, EVP_PKEY_free};
  std::unique_ptr<X509, void (*)(X509*)> certificate_{X509_new(), X509_free};
  std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> context_{SSL_CTX_new(TLS_server_method()),
                                                        SSL_CTX_free};
  // Written by the server's thread and read by the test while that thread may still run.
  std::atomic<bool> trusted_ = false;
  int listener_;
  int port_ = 0;
  std::thread thread_;
};

TEST(CertificateTest, AServerThatNobodyVouchesForGetsNoRequest) {
  SelfSignedServer server;
  const WebRequest request = WebRequest::Post(server.Address(), "secret");
  for (int i = 0; i < 10'000 && !request.IsDone(); ++i) {
    WebRequest::Poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(request.IsDone());
  // Zero stands for no HTTP answer at all, and the error text has to show that the certificate was
  // the cause, not a failed connection.
  EXPECT_EQ(request.Status(), 0);
  EXPECT_NE(request.Error().find("certificate"), std::string::npos) << request.Error();
  EXPECT_FALSE(server.WasTrusted());
}

}  // namespace
}  // namespace engine
