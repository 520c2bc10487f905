#pragma once

class CmpInfo;

// Reports about the player himself. Callers use it only when one is bound.
class IUserAnalyticsService {
 public:
  virtual ~IUserAnalyticsService() = default;
  virtual void SendCmpClosed(const CmpInfo& info) = 0;    // he has answered a consent form
  virtual void SendTryShowUpdateCmp(int formNumber) = 0;  // he opens it again
};
