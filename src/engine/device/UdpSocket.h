#pragma once

#include <chrono>
#include <cstdint>
#include <span>
#include <string>

namespace engine {

// Sends to one address on the network and hears its answers (UDP over IPv4). It waits for the network, so use it on a
// Worker. What fails is thrown as a text that names the server; the end of the program ends every wait.
class UdpSocket {
 public:
  // Looks the name up and connects. The time-out counts for the look-up and for each later call.
  UdpSocket(const std::string& server, uint16_t port, std::chrono::milliseconds timeout);
  ~UdpSocket();
  UdpSocket(const UdpSocket&) = delete;
  UdpSocket& operator=(const UdpSocket&) = delete;

  void Send(std::span<const uint8_t> data);
  size_t Receive(std::span<uint8_t> into);  // one answer, cut to the space that there is; its length

 private:
  void WaitFor(short event, const char* what);
  [[noreturn]] void Fail(const std::string& what) const;

  std::string _server;
  std::chrono::milliseconds _timeout;
  int _socket = -1;
};

}  // namespace engine
