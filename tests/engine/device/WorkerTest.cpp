/*
 * Checks work done on other threads and the socket that waits for an answer with a time limit. A
 * job runs in the background, but its answer is called while a frame runs, on the thread of the
 * frame, so answers may touch the game's state without locks. Routines can wait for a job in the
 * same way as for a frame. The socket tests talk to a small server on the same machine.
 */
#include "engine/device/Worker.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/device/UdpSocket.h"
#include "tests/World.h"

using namespace std::chrono_literals;

TEST(Worker, AnswersComeInTheNextFrameInTheOrderOfAsking) {
  std::string order;
  std::thread::id there;
  auto slow = Worker::Start(
      [&] {
        there = std::this_thread::get_id();
        std::this_thread::sleep_for(30ms);
      },
      [&] { order += "slow "; });
  // A job that throws still gets its answer in its turn, and the text of the error stays with the
  // job.
  auto bad = Worker::Start([] { throw std::runtime_error("no such server"); }, [&] { order += "bad "; });
  Worker::Start([] {},
                [&] {
                  order += "quick ";
                  // Asked for from within an answer, so its own answer comes one frame later.
                  Worker::Start([] {}, [&] { order += "nested "; });
                });
  EXPECT_EQ(order, "");
  Frame::Run();
  // The first job sleeps 30 ms and is still first after a single frame. Answers follow the order
  // of asking, not of finishing.
  EXPECT_EQ(order, "slow bad quick ");
  EXPECT_NE(there, std::this_thread::get_id());
  EXPECT_TRUE(slow->Done() && slow->Error().empty());
  EXPECT_EQ(bad->Error(), "no such server");
  Frame::Run();
  EXPECT_EQ(order, "slow bad quick nested ");
}

TEST(Worker, ForEachReturnsWhenEachWasDoneOnce) {
  for (size_t count : {0, 1, 3, 50}) {
    std::vector<int> done(count);
    Worker::ForEach(count, [&](size_t i) {
      // The pause makes a return before all are done show up as missing counts. Each call writes
      // only its own element, so no lock is needed.
      std::this_thread::sleep_for(2ms);
      ++done[i];
    });
    EXPECT_EQ(done, std::vector(count, 1));
  }
}

TEST(Worker, RoutinesWaitForJobs) {
  Scenes::Open(R"({ "objects": [] })");
  int answer = 0;
  // The number comes in as a parameter because a coroutine keeps its parameters in its own frame,
  // while captures stay in the lambda object.
  auto ask = [](int& answer) -> Routine {
    std::shared_ptr<Job> job = Worker::Start([&answer] { answer = 42; });
    co_await job;
    answer *= 2;
  };
  Routines::Start(nullptr, ask(answer));
  Frame::Run(2);
  // The job sets 42 and the routine doubles it afterwards. Without the wait the doubling could
  // come first.
  EXPECT_EQ(answer, 84);
}

namespace {

// Answers one message on this machine with its bytes turned round, or not at all.
struct Server {
  explicit Server(bool answers) : Socket(socket(AF_INET, SOCK_DGRAM, 0)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    // The port is left at 0, so the system picks a free one, and getsockname then tells which.
    bind(Socket, reinterpret_cast<sockaddr*>(&place), size);
    getsockname(Socket, reinterpret_cast<sockaddr*>(&place), &size);
    Port = ntohs(place.sin_port);
    if (answers)
      Thread = std::thread([this] {
        char text[16];
        sockaddr_in from{};
        socklen_t fromSize = sizeof from;
        ssize_t length = recvfrom(Socket, text, sizeof text, 0, reinterpret_cast<sockaddr*>(&from), &fromSize);
        std::reverse(text, text + length);
        sendto(Socket, text, size_t(length), 0, reinterpret_cast<sockaddr*>(&from), fromSize);
      });
  }
  ~Server() {
    // The thread still uses the socket, so it has to end before the socket is closed. It waits for
    // one message, so a server that answers must be sent one, or this never returns.
    if (Thread.joinable()) Thread.join();
    close(Socket);
  }
  int Socket;
  uint16_t Port;
  std::thread Thread;
};

}  // namespace

TEST(UdpSocket, HearsTheAnswer) {
  Server server(true);
  UdpSocket socket("127.0.0.1", server.Port, 3000ms);
  const uint8_t question[] = {'t', 'i', 'm', 'e'};
  socket.Send(question);
  uint8_t answer[48];
  ASSERT_EQ(socket.Receive(answer), 4u);
  EXPECT_EQ(std::string(answer, answer + 4), "emit");
}

TEST(UdpSocket, GivesUpInTime) {
  Server server(false);
  UdpSocket socket("127.0.0.1", server.Port, 150ms);
  auto start = std::chrono::steady_clock::now();
  uint8_t answer[4];
  EXPECT_THROW(socket.Receive(answer), std::runtime_error);
  // Far more than the limit of 150 ms, so that a busy machine does not fail the test.
  EXPECT_LT(std::chrono::steady_clock::now() - start, 2s);
  // A name that cannot be found fails in the constructor already.
  EXPECT_THROW(UdpSocket("no such name.invalid", 123, 3000ms), std::runtime_error);
}
