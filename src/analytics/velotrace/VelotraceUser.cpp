/*
 * Reports the player's ids, his consent choice and the start-up times of the SDK as forced events.
 * For the ids a hash is kept in the preferences, and SendId compares against it to send an event
 * only for a new or changed id. The constructor moves hashes from older keys to the present ones,
 * which has to happen before the first id is compared.
 */
#include "analytics/velotrace/VelotraceUser.h"

#include "analytics/velotrace/VelotraceService.h"
#include "engine/data/Preferences.h"
#include "sdk/consent/CmpInfo.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/InitObserver.h"

using engine::Preferences;
using Members = engine::Value::Members;

namespace {

constexpr std::string_view AppsFlyerHash = "AppsFlyerUserIdHash", FirebaseHash = "FirebaseUserIdHash";
constexpr std::string_view MigratedKey = "Tessaro.Velotrace.OldIdKeysMigrated";

}  // namespace

VelotraceUser::VelotraceUser(VelotraceService& service) : AbstractUserAnalytics(service), _service(service) {
  // The marker makes the move happen once. Otherwise a later start would put the old hash over a
  // newer one, and an unchanged id would count as changed.
  if (Preferences::Has(MigratedKey)) return;
  for (auto [oldKey, name] : {std::pair{"appsFlyerUserId", AppsFlyerHash}, {"firebaseUserId", FirebaseHash}})
    if (Preferences::Has(oldKey)) Preferences::SetInt(KeyOf(name), Preferences::GetInt(oldKey));
  // Written after the copies: if the app ends in between, the next start finds no marker and
  // copies again.
  Preferences::SetInt(MigratedKey, 1);
  Preferences::Flush();
}

void VelotraceUser::SendAppsFlyerID(const std::string& id) {
  // The service is told the id on each call, even when SendId finds no change and sends no event.
  _service.SetAppsFlyerId(id);
  SendId(AppsFlyerHash, "sdk_appsflyer_id", "appsflyer_device_id", id);
}

void VelotraceUser::SendFirebaseID(const std::string& id) {
  SendId(FirebaseHash, "sdk_fbs_app_instance_id", "app_instance_id", id);
}

void VelotraceUser::SendId(std::string_view hashName, const std::string& eventName, const char* property,
                           const std::string& id) {
  // A first id goes out as "sdk_appsflyer_id", a different one later as
  // "sdk_appsflyer_id_changed", and the same one again not at all.
  const DataStatus status = CheckDataForChanges(id, hashName);
  if (status != DataStatus::NoChanges)
    SendForced(status == DataStatus::New ? eventName : eventName + "_changed", Members{{property, id}});
}

void VelotraceUser::SendCmpClosed(const CmpInfo& info) {
  SendForced("cmp_choice", Members{{"num", info.Num},
                                   {"tcf_string", info.TcfString},
                                   {"addtl_consents", info.AdditionalConsents},
                                   {"time", ValueUtility::ToStringInvariant(info.Time, 2)}});
}

void VelotraceUser::SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) {
  EventProperties modules;
  float waited = 0;  // for the player
  for (const auto& [type, module] : initInfo.ModuleInfos) {
    EventProperties times;
    for (const ModuleInfo::TimeRecord& record : module.Records) times.Set(record.Name, record.Time);
    times.Set("init_time", module.InitTime);
    // The second time is added only where the module waited for the player: 3 s of start with 1.2
    // s of waiting gives 1.8.
    if (module.UserDependentTime() > 0) times.Set("init_time_no_user", module.InitTime - module.UserDependentTime());
    waited += module.UserDependentTime();
    // The times are filed under the module's name, so names have to differ from module to module.
    modules.Set(module.Name, std::move(times));
  }
  EventProperties properties =
      Members{{"time_since_startup", initInfo.TimeSinceStartup}, {"sdk_init_time", initInfo.InitTime}};
  if (modules.Size()) properties.Set("modules_info", std::move(modules));
  // The waits of all modules are taken off the total: 5 s with waits of 1.2 and 0.8 s leaves 3.
  // Without any wait the key is missing.
  if (waited > 0) properties.Set("sdk_init_time_no_user", initInfo.InitTime - waited);
  SendForced("ts_sdk_init", std::move(properties));
}
