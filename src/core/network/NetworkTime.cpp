/*
 * Answers queued requests for network time, one after another, on a worker. Requests made before
 * Run wait for it. A recent answer is reused; otherwise the servers are asked in order until one
 * gives a valid time.
 */
#include "core/network/NetworkTime.h"

#include <array>
#include <chrono>
#include <stdexcept>

#include "engine/device/UdpSocket.h"
#include "engine/device/Worker.h"

void NetworkTimeSO::Describe(Type<NetworkTimeSO>& type) {
  type.Base<DataAsset>();
  type.Field("ServersList", &NetworkTimeSO::ServersList);
  type.Field("NtpPort", &NetworkTimeSO::NtpPort);
}

std::vector<std::string> NetworkTime::ServersList;
int NetworkTime::NtpPort = 123;
int NetworkTime::NtpTimeoutMs = 3000;
bool NetworkTime::_running = false;
bool NetworkTime::_serving = false;
std::deque<NetworkTime::Result> NetworkTime::_requests;
int64_t NetworkTime::_lastNetworkTime = 0;  // of the worker, as the next one
double NetworkTime::_lastAnswerTime = 0;

void NetworkTime::Run() {
  if (std::exchange(_running, true)) return;
  // A list filled in before Run wins over the asset, and the port then stays as set too.
  if (ServersList.empty())
    if (const auto* authored = engine::Assets::Load<NetworkTimeSO>("network-time")) {
      ServersList = authored->ServersList;
      NtpPort = authored->NtpPort;
    }
  ServeNext();
}

void NetworkTime::Stop() {
  if (!std::exchange(_running, false)) return;
  // The queue is emptied first, so a callback that makes a new request doesn't change the list
  // being walked. A request already with the worker still gets its own answer.
  for (const Result& result : std::exchange(_requests, {}))
    if (result) result(TimeType::OfflineTime, 0);
}

void NetworkTime::Request(Result result) {
  _requests.push_back(std::move(result));
  ServeNext();
}

void NetworkTime::ServeNext() {
  if (!_running || _serving || _requests.empty()) return;
  _serving = true;
  engine::Worker::Start([result = std::move(_requests.front())] { RequestTime(result); },
                        [] {
                          // Only now may the next request start, which keeps two workers from
                          // sharing the last answer's fields.
                          _serving = false;
                          ServeNext();
                        });
  _requests.pop_front();
}

void NetworkTime::RequestTime(const Result& result) {
  TimeType type = TimeType::OnlineTimeBuffered;
  if (_lastNetworkTime <= 0 || Clock::Live() - _lastAnswerTime >= ReuseTime)
    type = AskServers() ? TimeType::OnlineTime : TimeType::OfflineTime;
  if (result) result(type, type == TimeType::OfflineTime ? 0 : _lastNetworkTime);
}

bool NetworkTime::AskServers() {
  for (const std::string& server : ServersList) {
    // While the clock is stepped, only loopback servers are asked.
    if (Clock::Stepped() && !server.starts_with("127.")) continue;
    try {
      _lastNetworkTime = GetTimeFromServer(server);
      return true;
    } catch (const std::exception&) {  // the next one may answer
    }
  }
  return false;
}

// RFC 4330, as a client.
int64_t NetworkTime::GetTimeFromServer(const std::string& server) {
  constexpr int64_t From1900To1970 = 2'208'988'800, Era = int64_t(1) << 32;
  // 27 is 3 * 8 + 3: the version sits above the three mode bits. The other bytes start as zero.
  std::array<uint8_t, 48> message{27};  // version 3, mode 3: a client
  engine::UdpSocket socket(server, uint16_t(NtpPort), std::chrono::milliseconds(NtpTimeoutMs));
  const double sent = Clock::Live();
  socket.Send(message);
  size_t length = socket.Receive(message);
  if (IsLate(sent)) throw std::runtime_error(format("the device slept before {} was heard", server));
  int mode = message[0] & 7, stratum = message[1];
  // The seconds are sent with the highest byte first. That byte is widened before the shift, since
  // from 128 up it would not fit a 32-bit int.
  int64_t seconds = int64_t(message[40]) << 24 | message[41] << 16 | message[42] << 8 | message[43];
  if (length < message.size() || mode != 4 || stratum < 1 || stratum > 15 || seconds == 0)
    throw std::runtime_error(format("{} gives no time", server));
  // A small count belongs to the next era: 100 becomes 4294967396, which is 2085978596 in Unix
  // time.
  if (seconds < Era / 2) seconds += Era;  // from 2036 on they begin anew
  // Age counts from sending, so the time spent waiting for the reply is included.
  _lastAnswerTime = sent;
  return seconds - From1900To1970;
}
