#pragma once

#include "Common.h"

// A one-off repair of the player's progress after an update.
class IAppVersionResolverModule {
 public:
  // When it runs. "Below": the player comes from an older version than its own, and its own isn't newer than the
  // program's. "Equal": the player comes from just this version; it then runs at every start until the version changes.
  enum class ResolveTypes { Below = 0, Equal = 1, BelowAndEqual = 2 };

  virtual ~IAppVersionResolverModule() = default;
  virtual std::string ResolveVersion() const = 0;  // "3.8.3"
  virtual ResolveTypes ResolveType() const = 0;
  virtual bool RequiresRemoveObjects() const { return false; }
  virtual bool RequiresRestart() const { return false; }
  virtual void Resolve() = 0;
};

// Compares the version that ran last with this one, runs the steps that lie between them, and remembers this one. A new
// player needs none.
class AppVersionResolver : public Component {
 public:
  bool Resolve();  // true when the program begins anew: the first scene is on its way

  std::string GetStoredVersion() const;                            // "0" when there is none
  static std::vector<int> ParseVersion(std::string_view version);  // the digits that each part begins with
  static bool IsNewerVersion(std::string_view oldVersion, std::string_view newVersion);  // the second than the first
  static bool NeedResolve(std::string_view previousVersion, std::string_view currentVersion,
                          const IAppVersionResolverModule& module);

  static void Describe(Type<AppVersionResolver>& type);

 private:
  static void PrintToLog(std::string_view text);
  static void RestartApp();

  std::string _appVerSaveKey = "AppVer";
  std::vector<Ref<Component>> _resolverModules;  // in the order in which they run
};
