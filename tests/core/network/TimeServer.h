/*
 * Answers time requests over UDP on a thread of its own, from construction to destruction. The
 * constructor binds the socket, learns its port and starts the loop; the destructor raises a flag,
 * waits for the loop to notice it and then closes the socket. What is answered is shared by the
 * test's thread and the loop under a mutex, so a test can change it between two requests.
 */
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <mutex>
#include <thread>

constexpr int64_t Noon = 1'780'056'000;  // what the servers of tests say, Unix seconds

// What a time server sends. Length 0 is silence.
struct TimeAnswer {
  int64_t Time = Noon;
  uint8_t Mode = 4, Stratum = 2;
  size_t Length = 48;
  std::function<void()> Meanwhile = {};  // before it is sent
};

// A time server on this machine. Those with the same port stand at addresses of their own.
class TimeServer {
 public:
  TimeServer(const char* address, TimeAnswer answer, uint16_t port = 0)
      : _says(answer), _socket(socket(AF_INET, SOCK_DGRAM, 0)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(port);
    inet_pton(AF_INET, address, &place.sin_addr);
    socklen_t size = sizeof place;
    EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
    // With port 0 the system picks a free one, which is read back here for clients to ask.
    getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size);
    Port = ntohs(place.sin_port);
    // recvfrom gives up after 20 ms, so the loop sees _ends soon and the join can't hang.
    timeval patience{0, 20000};
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    _thread = std::thread([this] { Serve(); });
  }
  ~TimeServer() {
    _ends = true;
    _thread.join();
    close(_socket);
  }

  uint16_t Port;
  std::atomic<int> Asked = 0;

  void Say(TimeAnswer answer) {
    std::lock_guard lock(_mutex);
    _says = answer;
  }

 private:
  void Serve() {
    while (!_ends) {
      uint8_t request[64], reply[48] = {};
      sockaddr_in from{};
      socklen_t size = sizeof from;
      if (recvfrom(_socket, request, sizeof request, 0, reinterpret_cast<sockaddr*>(&from), &size) != 48) continue;
      // 27 is 3 << 3 | 3: version 3, mode 3, a client.
      EXPECT_EQ(request[0], 27);
      ++Asked;
      std::unique_lock lock(_mutex);
      TimeAnswer says = _says;
      // Unlocked before Meanwhile runs, so that it may call Say itself.
      lock.unlock();
      if (says.Meanwhile) says.Meanwhile();
      reply[0] = uint8_t(3 << 3 | says.Mode);
      reply[1] = says.Stratum;
      // NTP counts from 1900, Unix from 1970. Noon becomes 3'989'044'800, which still fits the
      // four bytes; a Time of 0 is sent as 0.
      int64_t seconds = says.Time ? says.Time + 2'208'988'800 : 0;
      for (int i = 0; i < 4; ++i) reply[40 + i] = uint8_t(seconds >> (24 - 8 * i));
      reply[44] = 0x80;
      if (says.Length) sendto(_socket, reply, says.Length, 0, reinterpret_cast<sockaddr*>(&from), size);
    }
  }

  std::mutex _mutex;
  TimeAnswer _says;
  int _socket;
  std::atomic<bool> _ends = false;
  std::thread _thread;
};
