#include "engine/navigation/NavRoute.h"

#include <algorithm>

namespace engine::detail {

namespace {

constexpr float Curve = 1.2f;  // metres before and after a corner that its curve takes at most
constexpr float Room = 0.15f;  // that it keeps from the edge besides

struct Bend {
  Vec3 Raw, At;    // Raw touches the edge that the way bends around
  float Half = 0;  // sine of half the turn
};

float Flat(Vec3 a, Vec3 b) { return (a - b).Flat().Length(); }

// Moves corners outwards as far as there is ground, so that a curve may cut them.
void Widen(const WalkMesh& walk, std::vector<Bend>& bends, uint32_t areas) {
  for (size_t i = 1; i + 1 < bends.size(); ++i) {
    Bend& bend = bends[i];
    Vec3 in = (bend.Raw - bends[i - 1].Raw).Flat().Normalized(),
         out = (bends[i + 1].Raw - bend.Raw).Flat().Normalized();
    bend.Half = std::sqrt(std::max(0.f, (1 - Dot(in, out)) / 2));
    Vec3 outwards = (in - out).Normalized();
    float cut = std::min({Curve, Flat(bend.Raw, bends[i - 1].Raw) / 2, Flat(bend.Raw, bends[i + 1].Raw) / 2});
    float wanted = cut * bend.Half / 2 + Room;
    for (float part : {1.f, 0.6f, 0.3f}) {
      Vec3 target = bend.Raw + outwards * wanted * part;
      Footing found = walk.Nearest(target, {0.05f, 1, 0.05f}, areas);
      if (!found || Flat(found.At, target) > 0.02f) continue;
      bend.At = found.At;
      break;
    }
  }
  // What got in the way of a straight piece sends its ends back.
  bool blocked = true;
  for (int pass = 0; pass < 3 && blocked; ++pass) {
    blocked = false;
    for (size_t i = 0; i + 1 < bends.size(); ++i) {
      Bend &from = bends[i], &to = bends[i + 1];
      if (from.At == from.Raw && to.At == to.Raw) continue;
      Footing start = walk.Nearest(from.At, {0.05f, 0.5f, 0.05f}, areas);
      if (!start || walk.Reach(start, to.At, areas) >= 0.999f) continue;
      from.At = from.Raw;
      to.At = to.Raw;
      blocked = true;
    }
  }
}

}  // namespace

void NavRoute::Set(const WalkMesh& walk, const std::vector<Corner>& corners, uint32_t areas) {
  _points.clear();
  _points.reserve(64);  // once, for all but the most winding ways
  static std::vector<Bend> bends;
  auto add = [&](Vec3 at) {
    float way = _points.empty() ? 0 : _points.back().Way + Distance(_points.back().At, at);
    if (_points.empty() || way > _points.back().Way + 1e-4f) _points.push_back({at, way});
  };
  for (size_t first = 0; first < corners.size();) {
    size_t last = first;  // of this ground: a bridge starts there, or the path ends
    while (last + 1 < corners.size() && !corners[last].Bridge) ++last;
    bends.clear();
    for (size_t i = first; i <= last; ++i) bends.push_back({corners[i].At, corners[i].At});
    Widen(walk, bends, areas);
    size_t start = _points.size();
    add(bends[0].At);
    for (size_t i = 1; i + 1 < bends.size(); ++i) {
      const Bend& bend = bends[i];
      Vec3 before = bends[i - 1].At, after = bends[i + 1].At;
      float pushed = Flat(bend.At, bend.Raw);
      float cut = std::min({Curve, Distance(bend.At, before) / 2, Distance(bend.At, after) / 2,
                            bend.Half > 0.05f ? 2 * pushed / bend.Half : Curve});
      if (cut < 0.05f || bend.Half < 0.05f) {
        add(bend.At);
        continue;
      }
      Vec3 enter = bend.At + (before - bend.At).Normalized() * cut,
           leave = bend.At + (after - bend.At).Normalized() * cut;
      constexpr int Pieces = 6;
      for (int k = 0; k <= Pieces; ++k) {
        float t = float(k) / Pieces;
        add(Lerp(Lerp(enter, bend.At, t), Lerp(bend.At, leave, t), t));
      }
    }
    add(bends.back().At);
    for (size_t i = start; i < _points.size(); ++i) {
      _points[i].First = _points[start].Way;
      _points[i].Last = _points.back().Way;
    }
    if (last < corners.size() && corners[last].Bridge) _points.back().Bridge = true;
    first = last + 1;
  }
}

size_t NavRoute::NextOf(float way) const {
  auto next = std::upper_bound(_points.begin() + 1, _points.end() - 1, way,
                               [](float wanted, const Point& point) { return wanted < point.Way; });
  return size_t(next - _points.begin());
}

Vec3 NavRoute::On(float way) const {
  size_t next = NextOf(way);
  const Point &from = _points[next - 1], &to = _points[next];
  return Lerp(from.At, to.At, to.Way > from.Way ? (way - from.Way) / (to.Way - from.Way) : 1);
}

// The mean of the line around the place: so that heading and speed have no kinks.
NavRoute::Place NavRoute::At(float way) const {
  if (_points.size() < 2) return {_points.empty() ? Vec3() : _points[0].At, {}, _points.size()};
  size_t next = NextOf(way);
  const Point &from = _points[next - 1], &to = _points[next];
  float around = from.Bridge ? 0 : std::min({0.4f, way - to.First, to.Last - way});
  if (around < 0.01f) return {On(way), (to.At - from.At).Normalized(), next};
  Vec3 a = On(way - around), b = On(way - around / 3), c = On(way + around / 3), d = On(way + around);
  return {(a + b + c + d) / 4, (d + c - b - a).Normalized(), next};
}

}  // namespace engine::detail
