#pragma once

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <string>
#include <thread>
#include <vector>

/// A server on this machine that answers the first bytes of each connection with fixed bytes.
class CannedServer {
 public:
  /// With `closes`, the server closes the connection after its answer.
  explicit CannedServer(std::string bytes, bool closes = true) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address);
    listen(listener_, 5);
    socklen_t size = sizeof address;
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([=, this] { Serve(bytes, closes); });
  }
  ~CannedServer() {
    done_ = true;
    thread_.join();
    close(listener_);
  }

  int port() const { return port_; }
  std::string ReceivedBytes() {  // stops the server
    done_ = true;
    thread_.join();
    thread_ = std::thread([] {});
    return heard_;
  }

 private:
  void Serve(const std::string& bytes, bool closes) {
    std::vector<int> open;
    while (!done_) {
      pollfd waiting{listener_, POLLIN, 0};
      if (poll(&waiting, 1, 10) < 1) continue;
      const int client = accept(listener_, nullptr, nullptr);
      char buffer[4096];
      const ssize_t size = recv(client, buffer, sizeof buffer, 0);
      if (size > 0) heard_.append(buffer, size_t(size));
      for (size_t sent = 0; sent < bytes.size() && !done_;) {
        const ssize_t more = send(client, &bytes[sent], bytes.size() - sent, MSG_NOSIGNAL);
        if (more < 1) break;
        sent += size_t(more);
      }
      if (closes) close(client);
      else open.push_back(client);  // whatever else it sends isn't read
    }
    for (const int client : open) close(client);
  }

  const int listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int port_ = 0;
  std::atomic<bool> done_ = false;
  std::string heard_;
  std::thread thread_;
};
