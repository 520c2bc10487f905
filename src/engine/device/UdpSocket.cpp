/*
 * Opens a non-blocking UDP socket to one server and lets each wait end by time-out or at the
 * program's end. The constructor looks the name up on a detached thread, then connects; Send and
 * Receive first go through WaitFor, which polls in short slices to notice Worker::Stopping.
 * Failures go through Fail, which throws.
 */
#include "engine/device/UdpSocket.h"

#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <future>
#include <stdexcept>
#include <thread>

#include "engine/base/Text.h"
#include "engine/device/Worker.h"

namespace engine {

namespace {

using std::chrono::milliseconds;
using std::chrono::steady_clock;

constexpr milliseconds Slice{100};  // how long the end of the program may have to wait for us

struct Address {
  sockaddr_in Place{};
  int Error = 0;
};

Address LookUp(const std::string& server) {
  addrinfo wanted{}, *found = nullptr;
  wanted.ai_family = AF_INET;
  wanted.ai_socktype = SOCK_DGRAM;
  Address address;
  // No service is named, so the port stays 0 until the constructor fills it in. On an error there
  // is no list to free.
  address.Error = getaddrinfo(server.c_str(), nullptr, &wanted, &found);
  if (!address.Error) {
    std::memcpy(&address.Place, found->ai_addr, sizeof address.Place);
    freeaddrinfo(found);
  }
  return address;
}

}  // namespace

UdpSocket::UdpSocket(const std::string& server, uint16_t port, milliseconds timeout)
    : _server(server), _timeout(timeout) {
  // The system's look-up knows no time-out: it gets a thread of its own, which ends by itself when nobody waits any
  // more.
  std::packaged_task<Address()> task([server] { return LookUp(server); });
  // Must be taken before the task moves into the thread. Unlike one from std::async, this future
  // doesn't block when it is destroyed, so Fail can leave a slow look-up behind.
  std::future<Address> answer = task.get_future();
  std::thread(std::move(task)).detach();
  auto end = steady_clock::now() + timeout;
  while (answer.wait_for(Slice) != std::future_status::ready)
    if (steady_clock::now() >= end || Worker::Stopping()) Fail("its name is not found in time");
  Address address = answer.get();
  if (address.Error) Fail(gai_strerror(address.Error));

  address.Place.sin_port = htons(port);
  _socket = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  // For UDP this sends nothing: it fixes the peer, so send needs no address and recv hears only
  // that one.
  if (_socket < 0 || connect(_socket, reinterpret_cast<sockaddr*>(&address.Place), sizeof address.Place)) {
    // Kept because close may change errno. The destructor doesn't run when a constructor throws,
    // so the socket is closed here.
    int error = errno;
    if (_socket >= 0) close(_socket);
    Fail(std::strerror(error));
  }
}

UdpSocket::~UdpSocket() { close(_socket); }

void UdpSocket::Send(std::span<const uint8_t> data) {
  WaitFor(POLLOUT, "nothing can be sent in time");
  if (send(_socket, data.data(), data.size(), 0) < 0) Fail(std::strerror(errno));
}

size_t UdpSocket::Receive(std::span<uint8_t> into) {
  WaitFor(POLLIN, "no answer in time");
  ssize_t length = recv(_socket, into.data(), into.size(), 0);
  if (length < 0) Fail(std::strerror(errno));
  return size_t(length);
}

void UdpSocket::WaitFor(short event, const char* what) {
  for (auto end = steady_clock::now() + _timeout;;) {
    pollfd wait{_socket, event, 0};
    auto left = std::chrono::duration_cast<milliseconds>(end - steady_clock::now());
    // With 250 ms the slices are about 100, 100 and 50, then a last look without waiting. An
    // interrupted poll just goes round again.
    if (poll(&wait, 1, int(std::clamp(left, milliseconds(0), Slice).count())) > 0) return;
    if (left <= milliseconds(0) || Worker::Stopping()) Fail(what);
  }
}

void UdpSocket::Fail(const std::string& what) const { throw std::runtime_error(format("{}: {}", _server, what)); }

}  // namespace engine
