#pragma once

#include "core/save/AppDataStorage.h"
#include "items/energy/EnergySystemConfigSO.h"
#include "items/wallet/TransactionData.h"

namespace Brakkel::Energy {

// Energy comes back with time, also while the game is closed, up to its capacity; rewards may go beyond. It can be
// counted, added and taken at any time; it comes back only once Init and SetConfig were called.
class EnergySystem : public Component {
 public:
  enum class EnergyStates { Inactive = 0, Restoring = 1, Full = 2 };

  EnergyStates EnergyState = EnergyStates::Inactive;
  SceneEvent<EnergyStates> StateUpdateEvent;
  SceneEvent<GamePurchases::TransactionData> AmountChanged;

  void Init(Ref<AppDataStorage> storage);  // the first call counts
  void SetConfig(const EnergySystemConfig& config);
  bool IsInited() const { return _inited; }
  bool CanRun() const { return _inited && _configured; }

  int GetCount() const;
  void Add(int value, GamePurchases::TransactionData record);     // never ends below 0
  bool Remove(int value, GamePurchases::TransactionData record);  // false, and nothing changes, when there is less
  void AddByTime(int count);
  void ResetData();  // to 0, and regeneration begins now
  void SetState(EnergyStates state);

  static void Describe(Type<EnergySystem>& type);

 protected:
  void OnFrame() override;

 private:
  Ref<AppDataStorage> Storage() const;
  void Edit(const std::function<void(EnergySystemData&)>& change);

  Ref<AppDataStorage> _storage;
  EnergySystemConfig _config;
  bool _inited = false, _configured = false;
};
constexpr auto EnumNames(EnergySystem::EnergyStates) {
  return std::to_array<EnumName>({{"Inactive", 0}, {"Restoring", 1}, {"Full", 2}});
}

}  // namespace Brakkel::Energy
