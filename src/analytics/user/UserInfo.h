/*
 * Keeps the player's two outside ids in memory and spreads each change. Both setters go through
 * Set, which updates the field, tells the listeners and then passes the id to the storage, if one
 * is bound.
 */
#pragma once

#include "sdk/data/UserIdStorage.h"
#include "sdk/kernel/Tessaro.h"

// The names that two of the services have given this player. Setting the same one again does nothing.
class UserInfo {
 public:
  Event<const std::string&> FirebaseIDChanged, AppsFlyerIDChanged;

  const std::string& FirebaseID() const { return _firebaseId; }
  const std::string& AppsFlyerID() const { return _appsFlyerId; }
  void SetFirebaseID(const std::string& id) {
    Set(_firebaseId, id, FirebaseIDChanged, &IUserIdStorageSetter::SetFirebaseId);
  }
  void SetAppsFlyerID(const std::string& id) {
    Set(_appsFlyerId, id, AppsFlyerIDChanged, &IUserIdStorageSetter::SetAppsFlyerId);
  }

 private:
  static void Set(std::string& kept, const std::string& id, const Event<const std::string&>& changed,
                  void (IUserIdStorageSetter::*store)(std::string_view)) {
    if (kept == id) return;
    // Stored before the event is raised, so a listener that reads the getter sees the new id.
    kept = id;
    changed.Raise(id);
    if (auto* storage = Tessaro::ServiceLocator().Resolve<IUserIdStorageSetter>()) (storage->*store)(id);
  }

  std::string _firebaseId, _appsFlyerId;
};
