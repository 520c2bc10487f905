#pragma once

#include <cstdint>
#include <optional>
#include <string>

// The native side of the Velotrace analytics service. Every call names the instance that it is for; properties are JSON
// texts. It never calls back.
class IVelotracePlatform {
 public:
  using Text = const std::string&;

  virtual ~IVelotracePlatform() = default;
  static IVelotracePlatform& DefaultInstance();

  virtual void Init(Text instance, Text apiKey) = 0;  // and follows the program into the background and back
  virtual void EnableLog(Text instance, bool isDebug) = 0;
  virtual void SetTrackingOptions(Text instance, Text json) = 0;
  virtual void LogEvent(Text instance, Text evt) = 0;
  virtual void LogEvent(Text instance, Text evt, Text propertiesJson) = 0;
  virtual void LogEvent(Text instance, Text evt, Text propertiesJson, bool outOfSession) = 0;
  virtual void SetAbProperties(Text instance, Text abbreviation, Text propertiesJson) = 0;
  virtual void ClearAbProperties(Text instance) = 0;
  virtual void SetServer(Text instance, Text value) = 0;
  virtual void SetMinTimeBetweenSessionsMillis(Text instance, int64_t milliseconds) = 0;
  virtual void SetLibraryName(Text instance, Text name) = 0;
  virtual std::string GetLibraryVersion(Text instance) = 0;
  virtual void SetCoppaEnabled(Text instance, bool enabled) = 0;
  virtual void SetAppsFlyerId(Text instance, Text id) = 0;
  virtual void ForceSendEvents(Text instance) = 0;
  virtual void SetGameLevelNumber(Text instance, int level, std::optional<int> stage) = 0;
};
