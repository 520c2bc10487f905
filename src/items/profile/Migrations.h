#pragma once

#include "core/startup/AppVersionResolver.h"

class LocationsDataSO;

// What the player's progress needs after an update to each of these versions. The resolver in the loader scene runs
// them in its order: MigrationTo_AppStorage first, as it moves what the others read and what MigrationTo_3_8_3 would
// delete.

// The progress moves from many preferences into the one save.
class MigrationTo_AppStorage : public Component, public IAppVersionResolverModule {
 public:
  std::string ResolveVersion() const override { return "5.3.0"; }
  ResolveTypes ResolveType() const override { return ResolveTypes::Below; }
  void Resolve() override;
  static void Describe(Type<MigrationTo_AppStorage>& type) { type.Implements<IAppVersionResolverModule>(); }
};

// Grenades of the new kind take the place of the old ones, and all preferences but the progress start anew.
class MigrationTo_3_8_3 : public Component, public IAppVersionResolverModule {
 public:
  std::string ResolveVersion() const override { return "3.8.3"; }
  ResolveTypes ResolveType() const override { return ResolveTypes::BelowAndEqual; }
  bool RequiresRestart() const override { return true; }
  void Resolve() override;
  static void Describe(Type<MigrationTo_3_8_3>& type) { type.Implements<IAppVersionResolverModule>(); }
};

// The first throwing slot gets the new grenades.
class MigrationTo_4_0_0 : public Component, public IAppVersionResolverModule {
 public:
  std::string ResolveVersion() const override { return "4.0.0"; }
  ResolveTypes ResolveType() const override { return ResolveTypes::Below; }
  void Resolve() override;
  static void Describe(Type<MigrationTo_4_0_0>& type) { type.Implements<IAppVersionResolverModule>(); }
};

// Missions had counted the level that was being played.
class MigrationTo_4_6_0 : public Component, public IAppVersionResolverModule {
 public:
  std::string ResolveVersion() const override { return "4.6.0"; }
  ResolveTypes ResolveType() const override { return ResolveTypes::Below; }
  void Resolve() override;
  static void Describe(Type<MigrationTo_4_6_0>& type) { type.Implements<IAppVersionResolverModule>(); }
};

// After every update: missions may have gained or lost levels.
class MigrationToNew : public Component, public IAppVersionResolverModule {
 public:
  std::string ResolveVersion() const override;
  ResolveTypes ResolveType() const override { return ResolveTypes::Below; }
  void Resolve() override;
  static void Describe(Type<MigrationToNew>& type) { type.Implements<IAppVersionResolverModule>(); }
};

class LocationsMigrator {
 public:
  // Gives every location and mission of the campaign its record, in line with its levels. What the campaign no longer
  // has stays as it is.
  static void Resolve(const LocationsDataSO* locations);
};
