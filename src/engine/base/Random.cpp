/*
 * Makes the game's random numbers from 128 bits of state: integers and floats are both cut from
 * the high bits of Next(). The static functions of Random share one generator, so each extra draw
 * shifts all that follow.
 */
#include "engine/base/Random.h"

namespace engine {

namespace {
RandomSource source;
}

void RandomSource::Seed(uint64_t seed) {
  for (uint64_t& word : _state) {  // splitmix64 spreads small seeds
    uint64_t z = seed += 0x9e3779b97f4a7c15u;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
    word = z ^ (z >> 31);
  }
}

uint64_t RandomSource::Next() {  // xoroshiro128+
  uint64_t a = _state[0], b = _state[1], result = a + b;
  b ^= a;
  _state[0] = ((a << 24) | (a >> 40)) ^ b ^ (b << 16);
  _state[1] = (b << 37) | (b >> 27);
  return result;
}

int RandomSource::Range(int low, int high) {
  // Scales the top 32 bits to the width without a modulo: for 0 to 10, a top half of 0x80000000
  // gives 5. An empty range draws nothing.
  return high <= low ? low : int(low + int64_t((Next() >> 32) * uint64_t(int64_t(high) - low) >> 32));
}

void Random::Seed(uint64_t seed) { source.Seed(seed); }
float Random::Value() { return source.Value(); }
float Random::Range(float low, float high) { return source.Range(low, high); }
int Random::Range(int low, int high) { return source.Range(low, high); }
uint64_t Random::Next() { return source.Next(); }

Vec2 Random::InsideCircle() {
  for (;;) {
    float x = Range(-1.f, 1.f), y = Range(-1.f, 1.f);
    if (x * x + y * y <= 1) return {x, y};
  }
}

Vec3 Random::InsideSphere() {
  for (;;) {
    float x = Range(-1.f, 1.f), y = Range(-1.f, 1.f), z = Range(-1.f, 1.f);
    if (x * x + y * y + z * z <= 1) return {x, y, z};
  }
}

}  // namespace engine
