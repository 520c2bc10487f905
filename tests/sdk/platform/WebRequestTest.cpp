/*
 * Checks WebRequestUtility against a real HTTP server on the loopback interface. The server runs
 * on its own thread and takes its answer from the requested path, so a test picks the outcome
 * through the URL. Ask sends one request, runs a few frames and returns which callbacks were
 * called. The tests compare that with the expected result, the log line and the number of requests
 * that reached the server.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/device/Device.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/WebRequestUtility.h"
#include "tests/World.h"

namespace {

// A web server on this machine. "/204" answers with that code, "/to/404" leads to "/404", and "/cut" breaks off.
class WebServer {
 public:
  WebServer() : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
    // Port 0 lets the system pick a free port, which getsockname reads back for the address.
    sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
    EXPECT_EQ(listen(_socket, 8), 0);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size);
    Address = format("http://127.0.0.1:{}", ntohs(place.sin_port));
    // The thread starts last, when the socket is listening and the address is set.
    _thread = std::thread([this] { Serve(); });
  }
  ~WebServer() {
    // Wakes the accept that the thread is blocked in; without it join would wait forever. The
    // socket is closed only after the join, so the thread never uses a closed descriptor.
    shutdown(_socket, SHUT_RDWR);
    _thread.join();
    close(_socket);
  }

  std::string Address;
  // Atomic because the server's thread counts while the test's thread reads.
  std::atomic<int> Asked = 0;

 private:
  void Serve() {
    for (int client; (client = accept(_socket, nullptr, nullptr)) >= 0; close(client)) {
      ++Asked;
      char request[4096];
      std::string_view text(request, size_t(std::max<ssize_t>(0, recv(client, request, sizeof request, 0))));
      // "GET /404 HTTP/1.1" is cut to "GET /404", and skipping five characters leaves "404". The
      // min keeps an empty request from throwing.
      std::string_view page = text.substr(0, text.find(" HTTP")).substr(std::min(text.size(), size_t(5)));
      // The page's name goes straight into the status line, so any code can be asked for.
      std::string answer = format("HTTP/1.1 {} Said\r\nContent-Length: 0\r\nConnection: close\r\n\r\n", page);
      if (page.starts_with("to/"))
        answer = format("HTTP/1.1 302 Moved\r\nLocation: /{}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n",
                        page.substr(3));
      // Promises 100 bytes but sends 7 before the loop closes the connection.
      if (page == "cut") answer = "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf of";
      // MSG_NOSIGNAL turns a client that has already gone into an error code instead of a signal
      // that ends the process.
      EXPECT_EQ(send(client, answer.data(), answer.size(), MSG_NOSIGNAL), ssize_t(answer.size()));
    }
  }

  int _socket;
  std::thread _thread;
};

struct WebRequestTest : testing::Test {
  void SetUp() override {
    Scenes::Open("{}");
    Tessaro::Instance();
  }
  // "good" or "bad", as often as it was told.
  static std::string Ask(const std::string& url) {
    // The callbacks append, so a request that was answered twice would show as "goodgood".
    std::string told;
    WebRequestUtility::SendWebRequest(
        url, [&told] { told += "good"; }, [&told] { told += "bad"; });
    Frame::Run(3);
    return told;
  }
};

TEST_F(WebRequestTest, TheLastAnswersCodeDecides) {
  WebServer server;
  LogCatcher log;
  struct Case {
    const char *Page, *Told, *Line;
  };
  // Redirects are followed and the final code counts, though the log names the address first asked
  // for. 304 passes as success. The broken transfer is logged with code 0, even though a 200 had
  // arrived.
  for (const Case& each : {Case{"/200", "good", "WebRequest completed successfully: "},
                           {"/304", "good", "WebRequest completed successfully: "},
                           {"/404", "bad", "WebRequest Failed: Code: 404 URL: "},
                           {"/to/204", "good", "WebRequest completed successfully: "},
                           {"/to/503", "bad", "WebRequest Failed: Code: 503 URL: "},
                           {"/cut", "bad", "WebRequest Failed: Code: 0 URL: "}}) {
    SCOPED_TRACE(each.Page);
    EXPECT_EQ(Ask(server.Address + each.Page), each.Told);
    EXPECT_TRUE(log.Has(each.Line + server.Address + each.Page));
  }
}

TEST_F(WebRequestTest, AsksNobodyOfflineAndReadsNoFiles) {
  WebServer server;
  EXPECT_EQ(Ask("file://127.0.0.1/etc/hostname"), "bad");
  Device::SetReach(NetworkReach::None);
  EXPECT_EQ(Ask(server.Address + "/200"), "bad");
  // Offline, the request fails before anything is sent, so the server never sees it.
  EXPECT_EQ(server.Asked, 0);
}

}  // namespace
