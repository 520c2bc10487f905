#pragma once

#include <string>

// The outside service AppMetrica. It gathers events and sends them when it sees fit; it never calls back.
class IAppMetrica {
 public:
  struct Config {
    std::string ApiKey;
    bool Logs = false;
  };

  virtual ~IAppMetrica() = default;
  static IAppMetrica& DefaultInstance();

  virtual void Activate(const Config& config) = 0;
  virtual void ReportEvent(const std::string& name) = 0;
  virtual void ReportEvent(const std::string& name, const std::string& json) = 0;
  virtual void SendEventsBuffer() = 0;  // now
};
