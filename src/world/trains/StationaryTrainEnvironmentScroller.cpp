/*
 * Makes land pass a standing train: a chain of blocks slides backwards by the distance ridden, and
 * the rearmost is replaced by another at the front. Initialize checks the settings, fills the
 * pool, copies the materials and lays the first chain; after that ScrollTo takes the total
 * distance, which mustn't shrink, since recycled blocks don't come back. A pooled block is either
 * in the active chain, ordered from rear to front, or in the reserve. ScheduleFinish plans the
 * blocks up to a closing one, and Append carries out the plan as the ride goes on.
 */
#include "world/trains/StationaryTrainEnvironmentScroller.h"

#include <algorithm>

#include "engine/render/renderers/Renderer.h"

using Scroller = StationaryTrainEnvironmentScroller;

namespace {

constexpr int NoVariant = -1;

engine::PropertyId ProjectionOffset() {
  static const engine::PropertyId id("_TriplanarProjectionOffset");
  return id;
}

template <class T>
T PopFront(std::vector<T>& list) {
  T first = list.front();
  list.erase(list.begin());
  return first;
}

}  // namespace

Scroller::StationaryTrainEnvironmentScroller() = default;
Scroller::~StationaryTrainEnvironmentScroller() = default;

// --- the settings ---
std::optional<std::string> Scroller::GetConfigurationError(bool isTravelReversed) const {
  if (auto error = SettingsError()) return error;
  if (auto error = BlocksError()) return error;
  // Comes last, because measuring dereferences the blocks that the checks above have passed.
  const double coverage = Coverage(Lengths(isTravelReversed));
  if (coverage < 0 || (_risingBlockCount > 0 && (coverage == 0 || _riseDepth <= 0)))
    return "Active blocks must cover the train and complete their rise before reaching it. Increase active blocks or "
           "reduce rising blocks and recycle margin.";
  return {};
}

std::optional<std::string> Scroller::SettingsError() const {
  if (_sceneBlocks.empty()) return "Assign at least one scene block to the train environment.";
  if (_recycleDistance < 0) return "Recycle margin must be non-negative.";
  // At least one block must stay in reserve, because ScrollTo takes the new one before it gives
  // the old one back.
  if (_poolSize < std::ssize(_sceneBlocks) || _activeBlockCount <= 0 || _activeBlockCount >= _poolSize)
    return "The pool must include every scene block and contain more blocks than the active chain.";
  if (_risingBlockCount < 0 || _risingBlockCount >= _activeBlockCount || _riseDepth < 0)
    return "Rising blocks must be part of the active chain and rise depth must be non-negative.";
  for (const Ref<Material>& material : _materials)
    if (!material || !material->HasProperty(ProjectionOffset()))
      return "Scrolling materials must support _TriplanarProjectionOffset.";
  return {};
}

std::optional<std::string> Scroller::BlocksError() const {
  for (const Ref<Block>& block : _sceneBlocks)
    if (!block || std::ranges::count(_sceneBlocks, block) > 1) return "Scene blocks must be assigned and unique.";
  const std::vector<Block*> all = AllBlocks();
  for (Block* block : all)
    if (std::ranges::count(all, block) > 1) return "Start, finish, and ordinary blocks must be separate objects.";
  for (Block* block : all) {
    const Object* top = block->Self();
    if (auto error = block->GetConfigurationError()) return format("Block '{}': {}", top->Name, *error);
    // Initialize puts the blocks below the scroller, so none may be above it.
    if (top->IsTemplate() || Self()->IsBelow(top))
      return "Blocks must be scene objects outside the scroller's ancestor hierarchy.";
    for (Block* other : all)
      if (other != block && top->IsBelow(other->Self())) return "Environment blocks cannot contain each other.";
  }
  return {};
}

std::vector<Scroller::Block*> Scroller::AllBlocks() const {
  std::vector<Block*> all;
  for (const Ref<Block>& block : _sceneBlocks) all.push_back(block.Get());
  for (const Ref<Block>& block : {_startBlock, _finishBlock})
    if (block) all.push_back(block.Get());
  return all;
}

Scroller::LengthRange Scroller::Lengths(bool isTravelReversed) const {
  LengthRange range{INFINITY, 0, INFINITY};
  for (const Ref<Block>& block : _sceneBlocks) {
    range.Shortest = std::min(range.Shortest, block->Length());
    range.Longest = std::max(range.Longest, block->Length());
    range.OriginOffset = std::min(range.OriginOffset, block->GetTravelInterval(isTravelReversed).Start);
  }
  if (_startBlock) range.OriginOffset = _startBlock->GetTravelInterval(isTravelReversed).Start;
  return range;
}

double Scroller::Coverage(const LengthRange& lengths) const {
  // A worst case, as if all blocks were the shortest. With 8 active, 2 rising, a shortest of 40, a
  // margin of 50 and an offset of -20 it is 40 * 5 - 10 - 20 = 170. A margin of up to one shortest
  // block costs nothing.
  return double(lengths.Shortest) * (_activeBlockCount - _risingBlockCount - 1) -
         std::max(0.f, _recycleDistance - lengths.Shortest) + lengths.OriginOffset;
}

int Scroller::GetFirstSegmentIndex(float viewAlignment, bool isTravelReversed) const {
  const LengthRange lengths = Lengths(isTravelReversed);
  const double covered = Coverage(lengths) / lengths.Longest;
  // With rising blocks some coverage has to remain: 160 over 40 gives 3, not 4.
  const int spare = int(_risingBlockCount > 0 ? std::ceil(covered) - 1 : std::floor(covered));
  const int most = std::min(std::max(0, _activeBlockCount - 2 + HasStart()), spare);
  // With most at 4, an alignment of 1 gives 0, 0 gives -2 and -1 gives -4; ceil rounds towards
  // more blocks behind.
  return -int(std::ceil((1 - engine::Clamp(viewAlignment, -1.f, 1.f)) * float(most) * 0.5f));
}

// --- the beginning ---
bool Scroller::Initialize(Vec3 travelDirection, Quat rotation, float viewAlignment) {
  const bool isTravelReversed = Dot(rotation.Forward(), travelDirection) < 0;
  // All checks come before the first change, so a failure leaves the scene as it was.
  std::optional<std::string> error = GetConfigurationError(isTravelReversed);
  if (!error && (travelDirection.SqrLength() < 0.0001f || !std::isfinite(viewAlignment)))
    error = "Assign a non-zero travel direction and a finite view alignment.";
  if (error) {
    Log::Error(*error, this);
    return false;
  }
  _originPosition = Self()->Position();
  _originRotation = rotation;
  _direction = travelDirection.Normalized();
  // Needed first: CopyMaterials dresses the pool's blocks and LayChain draws from the reserve.
  MakePool(isTravelReversed);
  if (_startBlock) {
    _startBlockLength = _startBlock->Length();
    _startBlockOffset = _startBlock->GetTravelInterval(isTravelReversed).Start;
    _startBlock->Self()->SetParent(Self());
    _startBlock->Self()->SetPose(_originPosition, _originRotation);
    _startBlock->Self()->SetActive(true);
  }
  if (_finishBlock) {
    _finishBlockOffset = _finishBlock->GetTravelInterval(isTravelReversed).Start;
    _finishBlock->Self()->SetActive(false);
    _finishBlock->Self()->SetParent(Self());
  }
  CopyMaterials();
  LayChain(-GetFirstSegmentIndex(viewAlignment, isTravelReversed), isTravelReversed);
  return true;
}

void Scroller::MakePool(bool isTravelReversed) {
  const size_t size = size_t(_poolSize), variants = _sceneBlocks.size();
  _pool.reserve(size);  // the lists point into it
  _activeBlocks.reserve(size_t(_activeBlockCount));
  _reserveBlocks.reserve(size);
  _candidates.reserve(size);
  for (const Ref<Block>& block : _sceneBlocks) {
    block->Self()->SetActive(false);
    block->Self()->SetParent(Self());
  }
  for (size_t i = 0; i < size; ++i) {
    // The scene blocks come first and copies follow in turn: a pool of 8 with 3 variants gets 3, 3
    // and 2.
    const Block& kind = *_sceneBlocks[i % variants];
    _pool.push_back({.Transform = i < variants ? kind.Self() : Object::Instantiate(kind.Self(), Self()),
                     .VariantIndex = int(i % variants),
                     .Length = kind.Length(),
                     .StartOffset = kind.GetTravelInterval(isTravelReversed).Start});
    _reserveBlocks.push_back(&_pool.back());
  }
}

void Scroller::CopyMaterials() {
  std::vector<Ref<Material>> sources;
  for (const Ref<Material>& source : _materials) {
    // Listed twice, a material still gets one copy, and the indices of sources and
    // _scrollingMaterials stay equal.
    if (std::ranges::count(sources, source)) continue;
    sources.push_back(source);
    _scrollingMaterials.push_back({source->Clone(), source->GetVector(ProjectionOffset())});
    _scrollingMaterials.back().Material->Key = source->Key + " (Train)";
  }
  auto dress = [&](const Object* block) {
    for (engine::Renderer* renderer : block->GetAllInChildren<engine::Renderer>(true)) {
      std::vector<Ref<Material>> before = renderer->Materials;
      for (Ref<Material>& material : renderer->Materials)
        if (auto source = std::ranges::find(sources, material); source != sources.end())
          material = _scrollingMaterials[size_t(source - sources.begin())].Material.get();
      if (before != renderer->Materials) _originalMaterials.emplace_back(renderer, std::move(before));
    }
  };
  for (const BlockInstance& block : _pool) dress(block.Transform.Get());
  for (const Ref<Block>& block : {_startBlock, _finishBlock})
    if (block) dress(block->Self());
}

void Scroller::OnDestroy() {
  // The renderers get their own materials back before the copies that they use are released.
  for (auto& [renderer, materials] : _originalMaterials)
    if (renderer) renderer->Materials = std::move(materials);
  _originalMaterials.clear();
  _scrollingMaterials.clear();
}

void Scroller::LayChain(int behind, bool isTravelReversed) {
  double lengthBehind = 0;
  for (int i = 0; i < _activeBlockCount; ++i) {
    BlockInstance* block = Take(_reserveBlocks, i ? _activeBlocks.back()->VariantIndex : NoVariant);
    if (i == behind) _nextBlockDistance += _startBlockLength;
    if (i < behind) lengthBehind += block->Length;
    block->Distance = _nextBlockDistance;
    _nextBlockDistance += block->Length;
    _activeBlocks.push_back(block);
  }
  // The start block comes to lie at the train, or without one the first that isn't behind.
  const double shift = (_startBlock ? _startBlockOffset : _activeBlocks[size_t(behind)]->StartOffset) - lengthBehind;
  // Counted from 0, with two 40 m blocks behind and a start block from -20 to 40, the shift is -20
  // - 80 = -100: those behind run from -100 to -20 and the next begins at 40.
  _nextBlockDistance += shift;
  for (BlockInstance* block : _activeBlocks) block->Distance += shift;
  // A block goes once its end reaches where the chain's rear lay at first, or further back by the
  // part of the margin beyond the shortest block.
  _recycleOffset = shift - std::max(0.f, _recycleDistance - Lengths(isTravelReversed).Shortest);
  // They have risen as far as if the ride had laid them.
  for (int index = -_activeBlockCount; BlockInstance * block : _activeBlocks) {
    // With 8 blocks of 40 m, two rising and the first due at 40, the last rises from 0 to 80 and
    // the one before it from -40 to 40, so that one starts half up.
    block->RiseStartDistance = InitialRecycleDistance(index);
    block->RiseEndDistance = InitialRecycleDistance(index++ + _risingBlockCount);
    Show(*block, 0);
  }
}

// Below 0: of those that would have gone before, were the chain a ring.
double Scroller::InitialRecycleDistance(int index) const {
  double distance = RecycleDistance(*_activeBlocks[size_t(std::max(index, 0))]);
  // Index -1 takes off the first block's length, -2 the last one's as well.
  for (int back = 0; back < -index; ++back)
    distance -= _activeBlocks[size_t((_activeBlockCount - back) % _activeBlockCount)]->Length;
  return distance;
}

// --- on the way ---
void Scroller::ScrollTo(double distance) {
  if (_activeBlocks.empty()) return;
  while (_activeBlocks.front()->EndDistance() - distance <= _recycleOffset) {
    const int frontVariant = _activeBlocks.back()->VariantIndex;
    BlockInstance* rear = PopFront(_activeBlocks);
    const double riseStart = RecycleDistance(*rear);
    // The new block is up when _risingBlockCount more have gone; as the rear is already popped,
    // that is the index less one.
    const double riseEnd =
        _risingBlockCount ? RecycleDistance(*_activeBlocks[size_t(_risingBlockCount - 1)]) : riseStart;
    // The rear goes into the reserve only after this, so it can't replace itself.
    Append(riseStart, riseEnd, frontVariant, distance);
    rear->Transform->SetActive(false);
    _reserveBlocks.push_back(rear);
  }
  for (const BlockInstance* block : _activeBlocks) block->Transform->SetPosition(RisingPosition(*block, distance));
  if (_startBlock && _startBlock->Self()->ActiveSelf()) {
    _startBlock->Self()->SetPosition(_originPosition - _direction * float(distance));
    if (_recycleOffset >= _startBlockOffset + _startBlockLength - distance) _startBlock->Self()->SetActive(false);
  }
  if (_finishInstance) _finishInstance->Transform->SetPosition(RisingPosition(*_finishInstance, distance));
  // The blocks have gone back by this way, so a world position on them plus the offset stays the
  // same, apart from the rise.
  const Vec3 way = _direction * float(distance);
  for (const auto& [material, first] : _scrollingMaterials)
    material->Set(ProjectionOffset(), Vec4{first.x + way.x, first.y + way.y, first.z + way.z, first.w});
}

Scroller::BlockInstance* Scroller::Take(Instances& reserve, int avoidedVariant) {
  _candidates.clear();
  for (size_t i = 0; i < reserve.size(); ++i)
    if (reserve[i]->VariantIndex != avoidedVariant) _candidates.push_back(i);
  if (_candidates.empty())
    for (size_t i = 0; i < reserve.size(); ++i) _candidates.push_back(i);
  // The draw is over blocks, not variants, so one with more copies in reserve comes up more often.
  // The reserve must not be empty.
  const auto chosen = reserve.begin() + ptrdiff_t(_candidates[size_t(Random::Range(0, int(_candidates.size())))]);
  BlockInstance* block = *chosen;
  reserve.erase(chosen);
  return block;
}

void Scroller::Append(double riseStart, double riseEnd, int avoidedVariant, double distance) {
  // The planned blocks are used up, so the finish comes next. An ordinary block still follows it,
  // its rise put off by the finish's length.
  if (_finishScheduled && _finishApproachBlocks.empty() && !_finishInstance) {
    AppendFinish(riseStart, riseEnd, distance);
    riseStart += _finishInstance->Length;
    riseEnd += _finishInstance->Length;
  }
  BlockInstance* block =
      _finishApproachBlocks.empty() ? Take(_reserveBlocks, avoidedVariant) : PopFront(_finishApproachBlocks);
  // Planned blocks were drawn from a copy of the reserve, so they are still in the real one.
  std::erase(_reserveBlocks, block);
  Lay(*block, riseStart, riseEnd, distance);
  _activeBlocks.push_back(block);
}

void Scroller::Lay(BlockInstance& block, double riseStart, double riseEnd, double distance) {
  block.Distance = _nextBlockDistance;
  block.RiseStartDistance = riseStart;
  block.RiseEndDistance = riseEnd;
  _nextBlockDistance += block.Length;
  Show(block, distance);
}

void Scroller::Show(const BlockInstance& block, double distance) const {
  block.Transform->SetPose(RisingPosition(block, distance), _originRotation);
  block.Transform->SetActive(true);
}

Vec3 Scroller::RisingPosition(const BlockInstance& block, double distance) const {
  // Subtracted as doubles and narrowed after, so a long ride keeps its precision.
  const Vec3 position = _originPosition + _direction * float(block.Distance - block.StartOffset - distance);
  // Without rising blocks, start and end are equal and the division below would be by 0.
  if (_risingBlockCount <= 0) return position;
  const double risen = (distance - block.RiseStartDistance) / (block.RiseEndDistance - block.RiseStartDistance);
  // With a depth of 10 and a rise from 100 to 180, the block is 5 below its place at 140. Past 180
  // the ratio exceeds 1, so SmoothStep has to hold its end value.
  return position - _originRotation.Up() * ((1 - engine::SmoothStep(float(risen))) * _riseDepth);
}

// --- the end ---
double Scroller::ScheduleFinish(double distance, double minimumDistance) {
  if (!_finishBlock || _finishScheduled || _activeBlocks.empty())
    throw std::logic_error("A finish block must be assigned and scheduled only once.");
  // The blocks before it are drawn now, as the ride would draw them.
  Instances chain = _activeBlocks, reserve = _reserveBlocks;
  double boundary = _nextBlockDistance;
  // With the chain ending at 200, a finish offset of -20, a distance of 50 and a minimum of 250,
  // the goal is 300: 220 and 260 fall short, so two 40 m blocks are added and 300 is returned.
  while (boundary - _finishBlockOffset < distance + minimumDistance) {
    BlockInstance* block = Take(reserve, chain.back()->VariantIndex);
    _finishApproachBlocks.push_back(block);
    chain.push_back(block);
    // Returned after the draw, as in ScrollTo, so that a planned block is in the real reserve when
    // its turn comes.
    reserve.push_back(PopFront(chain));
    boundary += block->Length;
  }
  _finishScheduled = true;
  // No block is needed in between, so the finish is laid now. Nothing has been popped here, hence
  // the index _risingBlockCount without the less one.
  if (_finishApproachBlocks.empty())
    AppendFinish(RecycleDistance(*_activeBlocks.front()), RecycleDistance(*_activeBlocks[size_t(_risingBlockCount)]),
                 distance);
  return boundary - _finishBlockOffset;
}

void Scroller::AppendFinish(double riseStart, double riseEnd, double distance) {
  _finishInstance = {
      .Transform = _finishBlock->Self(), .Length = _finishBlock->Length(), .StartOffset = _finishBlockOffset};
  // It stays out of _activeBlocks, so it is never recycled and ScrollTo moves it separately.
  Lay(*_finishInstance, riseStart, riseEnd, distance);
}

void Scroller::Describe(Type<Scroller>& type) {
  type.Field("_sceneBlocks", &Scroller::_sceneBlocks);
  type.Field("_startBlock", &Scroller::_startBlock);
  type.Field("_finishBlock", &Scroller::_finishBlock);
  type.Field("_materials", &Scroller::_materials);
  type.Field("_poolSize", &Scroller::_poolSize);
  type.Field("_activeBlockCount", &Scroller::_activeBlockCount);
  type.Field("_risingBlockCount", &Scroller::_risingBlockCount);
  type.Field("_riseDepth", &Scroller::_riseDepth);
  type.Field("_recycleDistance", &Scroller::_recycleDistance);
}
