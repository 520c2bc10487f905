#pragma once

#include <memory>

#include "world/trains/StationaryTrainEnvironmentBlock.h"

namespace engine {
class Renderer;
}

// Moves the land past a train that stands at its object: an endless chain of blocks, end to end. What has fallen behind
// goes back into a pool, and for it another block, of another kind than the one before, rises out of the ground far
// ahead. Nothing is made or destroyed on the way. A StationaryTrainRideController drives it.
//
// Places on the track are distances, in double precision: the place x lies x - s ahead of a train that has gone s.
class StationaryTrainEnvironmentScroller : public Component {
 public:
  using Block = StationaryTrainEnvironmentBlock;

  StationaryTrainEnvironmentScroller();
  ~StationaryTrainEnvironmentScroller() override;

  std::optional<std::string> GetConfigurationError(bool isTravelReversed) const;  // the first
  // Makes the pool and lays the chain; all blocks take the rotation. The alignment is 1 where the player looks ahead,
  // and -1 where he looks back. False after a fault, which is logged.
  bool Initialize(Vec3 travelDirection, Quat rotation, float viewAlignment);
  // Minus the number of blocks that lie behind the train at first.
  int GetFirstSegmentIndex(float viewAlignment, bool isTravelReversed) const;
  void ScrollTo(double distance);
  // Puts the finish block into the chain, at least `minimumDistance` ahead of a train that has gone `distance`. Returns
  // how far that has gone when the block's object reaches this one. Throws without a finish block, and the second time.
  double ScheduleFinish(double distance, double minimumDistance);

  bool HasStart() const { return bool(_startBlock); }
  bool HasFinish() const { return bool(_finishBlock); }

  static void Describe(Type<StationaryTrainEnvironmentScroller>& type);

 protected:
  void OnDestroy() override;

 private:
  struct BlockInstance {
    Ref<Object> Transform;
    int VariantIndex = -1;
    float Length = 0, StartOffset = 0;                  // its ground begins that far ahead of its object
    double Distance = 0;                                // of that beginning
    double RiseStartDistance = 0, RiseEndDistance = 0;  // it rises while the train goes from one to the other

    double EndDistance() const { return Distance + Length; }
  };
  using Instances = std::vector<BlockInstance*>;
  struct ScrollingMaterial {
    std::unique_ptr<::Material> Material;  // the ride's own copy
    Vec4 InitialOffset;
  };
  struct LengthRange {
    float Shortest, Longest, OriginOffset;
  };

  std::vector<Block*> AllBlocks() const;  // the scene blocks, then start and finish
  std::optional<std::string> SettingsError() const;
  std::optional<std::string> BlocksError() const;
  LengthRange Lengths(bool isTravelReversed) const;
  double Coverage(const LengthRange& lengths) const;  // how much risen ground there is ahead, at least

  void MakePool(bool isTravelReversed);
  void CopyMaterials();
  void LayChain(int behind, bool isTravelReversed);
  double RecycleDistance(const BlockInstance& block) const { return block.EndDistance() - _recycleOffset; }
  double InitialRecycleDistance(int index) const;
  BlockInstance* Take(Instances& reserve, int avoidedVariant);
  void Append(double riseStart, double riseEnd, int avoidedVariant, double distance);
  void AppendFinish(double riseStart, double riseEnd, double distance);
  void Lay(BlockInstance& block, double riseStart, double riseEnd, double distance);  // at the front
  void Show(const BlockInstance& block, double distance) const;
  Vec3 RisingPosition(const BlockInstance& block, double distance) const;

  // Authored. Blocks are objects of the scene.
  std::vector<Ref<Block>> _sceneBlocks;        // the kinds
  Ref<Block> _startBlock, _finishBlock;        // where the ride begins and ends; may be none
  std::vector<Ref<Material>> _materials;       // of grounds whose picture is fixed to the world: it goes along
  int _poolSize = 20, _activeBlockCount = 10;  // blocks in all, and in the chain
  int _risingBlockCount = 0;                   // of the chain's foremost; 0: they are there at once
  float _riseDepth = 20;                       // metres
  float _recycleDistance = 40;                 // metres that stay behind the rearmost block's beginning

  std::vector<BlockInstance> _pool;
  Instances _activeBlocks, _reserveBlocks;  // the chain, from the rear, and the rest of the pool
  std::vector<size_t> _candidates;
  Vec3 _originPosition;
  Quat _originRotation;
  Vec3 _direction;
  double _recycleOffset = 0;  // from the train: a block that ends there has fallen behind
  double _nextBlockDistance = 0;
  bool _finishScheduled = false;
  Instances _finishApproachBlocks;               // those that are to come before the finish block, the next one first
  std::optional<BlockInstance> _finishInstance;  // once it is laid
  float _startBlockLength = 0, _startBlockOffset = 0, _finishBlockOffset = 0;
  std::vector<std::pair<Ref<engine::Renderer>, std::vector<Ref<Material>>>> _originalMaterials;
  std::vector<ScrollingMaterial> _scrollingMaterials;
};
