#include "engine/audio/Audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <random>
#include <ranges>
#include <unordered_map>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Worker.h"

namespace engine {

namespace {

constexpr float Inaudible = 0.001f;  // -60 dB: not worth a voice
constexpr float Spread = 0.04f;      // of the pitch of what the world lets sound once: no two shots or steps are alike
constexpr float Width = 0.8f;        // of everything, as a part of its distance: nothing sounds in one ear alone
constexpr float LongClip = 10;       // seconds; longer ones give their memory back
constexpr double KeepUnheard = 20;   // seconds after they were heard last
constexpr float LetRing = 0.15f;     // the output runs a little behind: what is as good as over sounds to its end

// A clip's samples in OpenAL's memory.
struct Sound {
  ALuint Buffer = 0;  // 0 until they are read, and when they can't be
  bool Long = false;
  double LastHeard = 0;
};

// One of OpenAL's sources, and what it was told last.
struct Voice {
  ALuint Source = 0;
  uint32_t Playing = 0;  // AudioSource's number of what it plays; 0: free
  uint32_t Clip = 0;
  float Gain = -1, Pitch = -1, Length = 0;
  float Tone = 1;  // its own part of the pitch
  Vec3 Place;
  bool Loop = false, Wanted = false;
};

// Something that should be heard in this frame.
struct Wish {
  uint32_t Playing;
  const AudioClip* Clip;
  const AudioMixer* Group;  // may be null
  int64_t Started;          // frame
  double Position;
  float Gain, Pitch;
  Vec3 Place;  // seen from the listener; zero for what sounds everywhere
  float Size;  // metres around the place from which it comes from all sides
  int Priority;
  bool Loop, Varies;
};

std::vector<AudioSource*> sources = [] {  // that play something
  std::vector<AudioSource*> room;
  room.reserve(64);  // so that a step asks for no memory
  return room;
}();
std::unordered_map<uint32_t, Sound> sounds;  // by the clip's id
std::vector<Voice> voices;
std::vector<Wish> wishes;
ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
int recorderRate = 0;  // 0: a real output
bool appPaused = false;
double nextLook = 0;

template <class F>
F Extension(const char* name) {
  return reinterpret_cast<F>(alcGetProcAddress(device, name));
}

// The system's sound library tells the terminal at length which cards it didn't find.
ALCdevice* OpenQuietly() {
  int errors = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
  dup2(nowhere, STDERR_FILENO);
  ALCdevice* opened = alcOpenDevice(nullptr);
  dup2(errors, STDERR_FILENO);
  close(nowhere);
  close(errors);
  return opened;
}

// The limiter turns a pile-up down rather than let it clip. Outputs that take floats have none unless they are asked.
bool Start(std::vector<ALCint> attributes) {
  attributes.insert(attributes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
  context = device ? alcCreateContext(device, attributes.data()) : nullptr;
  if (!context) {
    if (device) alcCloseDevice(device);
    device = nullptr;
    return false;
  }
  static int closedAtExit = std::atexit(&Audio::Close);  // or the library complains
  (void)closedAtExit;
  alcMakeContextCurrent(context);
  alDistanceModel(AL_NONE);  // Gather works with distances itself: they decide who gets a voice
  for (int i = 0; i < Audio::MostVoices; ++i) {
    Voice voice;
    alGenSources(1, &voice.Source);
    if (alGetError() != AL_NO_ERROR) break;
    alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(voice.Source, AL_MAX_GAIN, 4);
    voices.push_back(voice);
  }
  return true;
}

void Free(Voice& voice) {
  alSourceStop(voice.Source);
  alSourcei(voice.Source, AL_BUFFER, 0);
  voice.Playing = voice.Clip = 0;
}

void Begin(Voice& voice, const Wish& wish, ALuint buffer) {
  voice.Playing = wish.Playing;
  voice.Clip = wish.Clip->Id();
  voice.Length = wish.Clip->Seconds();
  voice.Loop = wish.Loop;
  static std::minstd_rand chance;  // not the game's, whose course would hang on who is heard
  voice.Tone = wish.Varies ? std::uniform_real_distribution(1 - Spread, 1 + Spread)(chance) : 1;
  alSourcei(voice.Source, AL_BUFFER, ALint(buffer));
  alSourcei(voice.Source, AL_LOOPING, wish.Loop);
  alSourcei(voice.Source, AL_SAMPLE_OFFSET, ALint(wish.Position));
}

void Tune(Voice& voice, const Wish& wish) {
  if (voice.Gain != wish.Gain) alSourcef(voice.Source, AL_GAIN, voice.Gain = wish.Gain);
  if (float pitch = wish.Pitch * voice.Tone; voice.Pitch != pitch)
    alSourcef(voice.Source, AL_PITCH, voice.Pitch = pitch);
  if (voice.Loop != wish.Loop) alSourcei(voice.Source, AL_LOOPING, voice.Loop = wish.Loop);
  if (voice.Place != wish.Place) {
    voice.Place = wish.Place;
    alSource3f(voice.Source, AL_POSITION, wish.Place.x, wish.Place.y, -wish.Place.z);  // there, -z is ahead
    alSourcef(voice.Source, AL_SOURCE_RADIUS, wish.Size);
  }
}

float Nearness(float distance, float full, float silent) {
  return distance <= full ? 1 : distance >= silent ? 0 : (silent - distance) / (silent - full);
}

// A row of blasts is then little louder than one, and each of them is heard.
void MakeWayForNewer() {
  for (Wish& wish : wishes) {
    if (!wish.Group || wish.Group->Overlap >= 1) continue;
    for (const Wish& other : wishes)
      if (other.Group == wish.Group && other.Playing > wish.Playing) wish.Gain *= Clamp01(wish.Group->Overlap);
  }
}

// One sound that starts several times in a frame, as for each pellet of a shot, adds up wave upon wave. It shall be no
// louder than as many different ones.
void TurnTwinsDown() {
  for (Wish& first : wishes) {
    auto twin = [&first](const Wish& wish) { return wish.Clip == first.Clip && wish.Started == first.Started; };
    if (std::any_of(wishes.data(), &first, twin)) continue;  // done already
    float sum = 0, power = 0;
    for (const Wish& wish : wishes | std::views::filter(twin)) {
      sum += wish.Gain;
      power += wish.Gain * wish.Gain;
    }
    for (Wish& wish : wishes | std::views::filter(twin)) wish.Gain *= std::sqrt(power) / std::max(sum, Inaudible);
  }
}

// Music is large: what hasn't been heard for a while is read again when it is needed.
void ForgetUnheard() {
  for (auto at = sounds.begin(); at != sounds.end();) {
    Sound& sound = at->second;
    bool unheard = sound.Long && sound.Buffer && Clock::Real() > sound.LastHeard + KeepUnheard;
    if (unheard) alDeleteBuffers(1, &sound.Buffer);
    at = unheard ? sounds.erase(at) : std::next(at);
  }
}

}  // namespace

bool Audio::IsOpen() { return device; }

void Audio::Open() {
  if (device) return;
  recorderRate = 0;
  device = OpenQuietly();
  if (!Start({})) Log::Info("There is no sound card: the game plays silently");
}

void Audio::Close() {
  if (!device) return;
  for (Voice& voice : voices) {
    Free(voice);
    alDeleteSources(1, &voice.Source);
  }
  for (auto& [clip, sound] : sounds)
    if (sound.Buffer) alDeleteBuffers(1, &sound.Buffer);
  voices.clear();
  sounds.clear();
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context);
  alcCloseDevice(device);
  device = nullptr;
}

void Audio::Restart() {
  if (!device || recorderRate) return;
  Close();
  Open();
}

void Audio::OpenRecorder(int rate) {
  Close();
  recorderRate = rate;
  device = Extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT")(nullptr);
  if (!Start({ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, rate}))
    Log::Error("The mix can't be recorded");
}

std::vector<float> Audio::Record(double seconds) {
  int count = std::max(0, int(std::lround(seconds * recorderRate)));
  std::vector<float> mix(size_t(count) * 2);
  if (device && recorderRate) Extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT")(device, mix.data(), count);
  return mix;
}

void Audio::Add(AudioSource* source) {
  if (std::find(sources.begin(), sources.end(), source) == sources.end()) sources.push_back(source);
}

void Audio::Remove(AudioSource* source) { std::erase(sources, source); }

void Audio::Load(const AudioClip& clip) {
  auto [at, added] = sounds.try_emplace(clip.Id());
  if (!added) return;
  at->second.Long = clip.Seconds() > LongClip;
  at->second.LastHeard = Clock::Real();
  auto samples = std::make_shared<std::vector<int16_t>>();
  auto error = std::make_shared<std::string>();
  Worker::Start(
      [samples, error, file = clip.File()] {
        try {
          *samples = AudioClip::Read(file);
        } catch (const std::exception& damage) {
          *error = damage.what();
        }
      },
      [samples, error, &clip] {
        auto found = sounds.find(clip.Id());
        if (found == sounds.end() || found->second.Buffer) return;  // the output was closed meanwhile
        if (!error->empty())
          return Log::Error(format("{} is damaged and stays silent: {}", clip.File().string(), *error));
        alGenBuffers(1, &found->second.Buffer);
        alBufferData(found->second.Buffer, clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
                     samples->data(), ALsizei(samples->size() * sizeof(int16_t)), clip.Rate());
      });
}

void Audio::Update() {
  if (appPaused) return;
  std::erase_if(sources, [](AudioSource* source) { return !source->Advance(Clock::RealStep()); });
  if (!device) return;
  Gather();
  Mix();
  if (Clock::Real() < nextLook) return;
  nextLook = Clock::Real() + 1;
  ForgetUnheard();
  ALCint connected = 1;
  if (!recorderRate) alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
  if (!connected) Restart();  // headphones were pulled out
}

void Audio::PauseApp(bool paused) {
  appPaused = paused;
  if (device) Extension<LPALCDEVICEPAUSESOFT>(paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT")(device);
}

// What should be heard, the most important first.
void Audio::Gather() {
  wishes.clear();
  const AudioListener* listener = AudioListener::Current();
  for (const AudioSource* source : sources) {
    Wish wish{};
    wish.Gain = source->Volume;
    wish.Pitch = source->Pitch;
    wish.Priority = source->Priority;
    wish.Group = source->Mixer.Get();
    if (source->Mixer) {
      wish.Gain *= source->Mixer->Gain();
      wish.Pitch *= source->Mixer->TotalPitch();
    }
    if (source->Spatial) {
      if (!listener) continue;
      wish.Place = listener->Self()->DirectionToLocal(source->Self()->Position() - listener->Self()->Position());
      float distance = wish.Place.Length();
      wish.Gain *= Nearness(distance, source->MinDistance, source->MaxDistance);
      wish.Size = std::max(source->MinDistance, distance * Width);
    }
    if (!(wish.Pitch > 0)) continue;
    auto add = [&](const AudioSource::Playing& playing, bool loop, bool varies) {
      const AudioClip* clip = playing.Clip.Get();
      bool audible = wish.Gain * playing.Volume >= Inaudible;  // false for what is no number, too
      if (!clip || !playing.Number || playing.Paused || !audible) return;
      wishes.push_back(wish);
      Wish& added = wishes.back();
      added.Playing = playing.Number;
      added.Clip = clip;
      added.Position = playing.Position;
      added.Gain *= playing.Volume;
      added.Started = playing.Started;
      added.Loop = loop;
      added.Varies = varies;
    };
    add(source->_own, source->Loop, false);
    for (const AudioSource::Playing& playing : source->_once) add(playing, false, source->Spatial);
  }
  MakeWayForNewer();
  if (wishes.size() > voices.size()) {
    std::nth_element(wishes.begin(), wishes.begin() + ptrdiff_t(voices.size()), wishes.end(),
                     [](const Wish& a, const Wish& b) {
                       return a.Priority != b.Priority ? a.Priority > b.Priority : a.Gain > b.Gain;
                     });
    wishes.resize(voices.size());
  }
  TurnTwinsDown();
}

void Audio::Mix() {
  for (Voice& voice : voices) voice.Wanted = false;
  auto voiceOf = [](const Wish& wish) {
    return std::find_if(voices.begin(), voices.end(),
                        [&](const Voice& voice) { return voice.Playing == wish.Playing; });
  };
  for (const Wish& wish : wishes)
    if (auto voice = voiceOf(wish); voice != voices.end()) {
      voice->Wanted = true;
      Tune(*voice, wish);
    }

  // Voices that nobody wants any more: some only ring out.
  for (Voice& voice : voices) {
    if (!voice.Playing || voice.Wanted) continue;
    ALint playing = 0;
    ALfloat at = 0;
    alGetSourcei(voice.Source, AL_SOURCE_STATE, &playing);
    alGetSourcef(voice.Source, AL_SEC_OFFSET, &at);
    if (playing != AL_PLAYING || voice.Loop || at < voice.Length - LetRing) Free(voice);
  }

  for (const Wish& wish : wishes) {
    Load(*wish.Clip);
    Sound& sound = sounds[wish.Clip->Id()];
    sound.LastHeard = Clock::Real();
    if (!sound.Buffer || voiceOf(wish) != voices.end()) continue;
    auto voice = std::find_if(voices.begin(), voices.end(), [](const Voice& each) { return !each.Playing; });
    if (voice == voices.end())
      voice = std::find_if(voices.begin(), voices.end(), [](const Voice& each) { return !each.Wanted; });
    if (voice == voices.end()) break;
    if (voice->Playing) Free(*voice);
    Begin(*voice, wish, sound.Buffer);
    Tune(*voice, wish);
    voice->Wanted = true;
    alSourcePlay(voice->Source);
  }
}

}  // namespace engine
