#pragma once

#include "Common.h"

// The names under which outside services know this player. Each is empty until its service has told it.
class IUserIdStorage {
 public:
  virtual ~IUserIdStorage() = default;
  Event<const std::string&> AdvertisingCustomIdChanged, AppsFlyerIdChanged, FirebaseIdChanged;

  // False while there is none.
  virtual bool GetAdvertisingCustomId(std::string& id) const = 0;
  virtual bool GetAppsFlyerId(std::string& id) const = 0;
  virtual bool GetFirebaseId(std::string& id) const = 0;
};

// For the services. Blanks around an id are dropped.
class IUserIdStorageSetter {
 public:
  virtual ~IUserIdStorageSetter() = default;
  virtual void SetAdvertisingCustomId(std::string_view id) = 0;
  virtual void SetAppsFlyerId(std::string_view id) = 0;
  virtual void SetFirebaseId(std::string_view id) = 0;
};

class UserIdStorage : public IUserIdStorage, public IUserIdStorageSetter {
 public:
  bool GetAdvertisingCustomId(std::string& id) const override { return !(id = _advertisingCustomId).empty(); }
  bool GetAppsFlyerId(std::string& id) const override { return !(id = _appsFlyerId).empty(); }
  bool GetFirebaseId(std::string& id) const override { return !(id = _firebaseId).empty(); }
  void SetAdvertisingCustomId(std::string_view id) override {
    Set(_advertisingCustomId, id, AdvertisingCustomIdChanged);
  }
  void SetAppsFlyerId(std::string_view id) override { Set(_appsFlyerId, id, AppsFlyerIdChanged); }
  void SetFirebaseId(std::string_view id) override { Set(_firebaseId, id, FirebaseIdChanged); }

 private:
  static void Set(std::string& stored, std::string_view id, const Event<const std::string&>& changed);

  std::string _advertisingCustomId, _appsFlyerId, _firebaseId;
};
