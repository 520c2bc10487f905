/*
 * Turns the raw values of a controller's text into flat arrays of parameters, layers, states,
 * transitions and behaviours that refer to one another by index. OnLoaded loads the model, and
 * Build clears the old arrays and runs one ControllerReader over the text. The reader takes
 * parameters first, then layers with their states, then transitions, because each of these steps
 * looks up names that the earlier ones have stored. Bones, masks, limbs and the paths of clips
 * come last and are left out when there is no model. What is wrong in the text goes to Problems
 * and reading goes on, mostly with -1 for the thing not found. The Find methods at the end look
 * things up by hash or name, both for the reader and afterwards.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>

#include "engine/animation/StateBehaviour.h"
#include "engine/base/Text.h"
#include "engine/data/Problems.h"

namespace engine {

namespace {

using Text = AnimatorController::Text;

// The records of the text. What names other things stays as it was read until all names are known.
struct Transition {
  // Kept raw because each has more than one form: From is a pattern or a list of them, Fade a
  // number or a share like "25%", Start a number or a word.
  Text From, Fade, Start;
  std::string To, If;
  // Below 0 means that no time was given; ReadTransition then asks for an "if".
  float At = -1;
  bool Firm = false;

  static void Describe(Type<Transition>& type) {
    type.Field("from", &Transition::From);
    type.Field("to", &Transition::To);
    type.Field("if", &Transition::If);
    type.Field("fade", &Transition::Fade);
    type.Field("at", &Transition::At);
    type.Field("start", &Transition::Start);
    type.Field("firm", &Transition::Firm);
  }
};

// One state as it is written. The reader keeps these beside the finished states, since Go, Then
// and Fade can't be resolved until all states of the layer are known.
struct State {
  std::string Like, Clip, Tag, SpeedBy, OffsetBy, Then;
  Text Blend, Clips, Events, Curves, Path, Behaviours, Go, Fade;
  float Length = 0, Start = 0, Speed = 1;
  bool Loop = false;
  // Not a field of the text: ReadState sets it, so that a wrong "then" can be reported at the line
  // of its state.
  int Line = 0;

  static void Describe(Type<State>& type) {
    type.Field("like", &State::Like);
    type.Field("clip", &State::Clip);
    type.Field("blend", &State::Blend);
    type.Field("clips", &State::Clips);
    type.Field("length", &State::Length);
    type.Field("start", &State::Start);
    type.Field("speed", &State::Speed);
    type.Field("speedBy", &State::SpeedBy);
    type.Field("offsetBy", &State::OffsetBy);
    type.Field("loop", &State::Loop);
    type.Field("tag", &State::Tag);
    type.Field("then", &State::Then);
    type.Field("fade", &State::Fade);
    type.Field("events", &State::Events);
    type.Field("curves", &State::Curves);
    type.Field("path", &State::Path);
    type.Field("behaviours", &State::Behaviours);
    type.Field("go", &State::Go);
  }
};

struct Layer {
  std::string Name;
  float Weight = 1;
  bool Adds = false, Ik = false;
  std::vector<std::string> Mask;
  Text Go, States;

  static void Describe(Type<Layer>& type) {
    type.Field("name", &Layer::Name);
    type.Field("weight", &Layer::Weight);
    type.Field("adds", &Layer::Adds);
    type.Field("ik", &Layer::Ik);
    type.Field("mask", &Layer::Mask);
    type.Field("go", &Layer::Go);
    type.Field("states", &Layer::States);
  }
};

// Takes off spaces only; tabs and line ends stay.
std::string_view Trim(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  return text;
}

// The parts between the marks, trimmed.
std::vector<std::string_view> Split(std::string_view text, char mark) {
  std::vector<std::string_view> parts;
  // After the last part end is npos, so end + 1 wraps to 0 and nothing is removed before the loop
  // stops. There is always at least one part: "a|b" gives "a" and "b", "a|" gives "a" and "", and
  // an empty text gives one empty part. Make and ReadLimb count on that.
  for (size_t end = 0; end != std::string_view::npos; text.remove_prefix(std::min(end + 1, text.size()))) {
    end = text.find(mark);
    parts.push_back(Trim(text.substr(0, end)));
  }
  return parts;
}

// Whether a name fits a pattern in which * stands for any letters.
bool Fits(std::string_view name, std::string_view pattern) {
  // What stands before the first star must begin the name; the rest of the pattern is then tried
  // at each later place, the end included, so a star may also stand for nothing. "Jump.Left" fits
  // "*.Left" because the rest ".Left" matches from place 4.
  size_t star = pattern.find('*');
  if (star == std::string_view::npos) return name == pattern;
  if (!name.starts_with(pattern.substr(0, star))) return false;
  std::string_view rest = pattern.substr(star + 1);
  for (size_t at = star; at <= name.size(); ++at)
    if (Fits(name.substr(at), rest)) return true;
  return false;
}

// Without a dot rfind gives npos, and npos + 1 is 0, so the whole name is its own short name.
std::string_view ShortName(std::string_view name) { return name.substr(name.rfind('.') + 1); }

}  // namespace

// Turns the text into what the animator reads.
class ControllerReader {
 public:
  ControllerReader(AnimatorController& to, const ModelFile* model, Problems& problems)
      : _to(to), _model(model), _problems(problems), _reading{.Content = true, .Found = &problems} {}

  void Read() {
    for (const auto& [name, value] : _to._parameters.Value.Fields()) ReadParameter(name, value);
    std::vector<Layer> layers;
    for (const Value& value : _to._layers.Value.Items()) {
      // One record is added here for each layer that ReadLayer adds to the controller, so the same
      // index serves both lists below.
      Layer& layer = layers.emplace_back();
      ReadRecord(*detail::RecordOf<Layer>(), &layer, value, _reading);
      ReadLayer(layer, value.Line);
    }
    if (_to.States.empty()) _problems.Add(_to._layers.Value.Line, "a controller needs a layer with a state");
    // Waits until all layers are read: a transition may lead to a state that is written further
    // down, and Make works out the layer's index from its address, so the list must not grow any
    // more.
    for (size_t i = 0; i < layers.size(); ++i) ReadTransitions(layers[i], _to.Layers[i]);
    if (!_model) return;
    // Must come before the masks, which have one share for each bone of the rig, and before the
    // paths below. Its clips are looked up with the indices that FindClip gave out for _wanted.
    _to.Rig.Build(*_model, _wanted, _to._root);
    if (!_to._root.empty() && _model->FindNode(_to._root) < 0) UnknownNode(0, "root", _to._root);
    for (size_t i = 0; i < layers.size(); ++i)
      ReadMask(layers[i], _to.Layers[i], _to._layers.Value.Items()[i]["mask"].Line);
    for (const auto& [name, value] : _to._limbs.Value.Fields()) ReadLimb(name, value);
    // A path written in the state wins. Otherwise a state with a single clip that was found takes
    // the path of that clip; a blend of several gets none.
    for (AnimatorController::State& state : _to.States)
      if (state.Path.Steps.empty() && state.Samples.size() == 1 && state.Samples[0].Clip >= 0)
        state.Path = _to.Rig.Clips[size_t(state.Samples[0].Clip)].Path;
  }

 private:
  using Kind = AnimatorController::ParameterKind;

  void ReadParameter(const std::string& name, const Value& value) {
    // Starts as a Bool at 0. If no form below fits, it is reported but still added like this, so
    // that conditions which name it don't each report an unknown parameter.
    AnimatorController::Parameter parameter{name, HashOf(name), Kind::Bool, 0, {}};
    if (value.IsBool()) parameter.Start = value.Bool();
    else if (value.IsInteger()) parameter.Kind = Kind::Int, parameter.Start = value.Float();
    else if (value.IsNumber()) parameter.Kind = Kind::Float, parameter.Start = value.Float();
    else if (value.Text() == "trigger") parameter.Kind = Kind::Trigger;
    else if (value.IsObject() && value.Size()) {
      // Named values are an Int that starts at the first of them: {"None": 0, "Sword": 2} starts
      // at 0, and a condition may then say Weapon = Sword, which ReadCondition turns into 2.
      parameter.Kind = Kind::Int;
      for (const auto& [word, number] : value.Fields()) parameter.Names.emplace_back(word, number.Int());
      parameter.Start = float(parameter.Names[0].second);
    } else {
      _problems.Add(
          value.Line,
          format("the parameter \"{}\" must start as true, false, a number, \"trigger\" or names with their numbers",
                 name));
    }
    _to.Parameters.push_back(std::move(parameter));
  }

  int FindParameter(std::string_view name, int line) {
    // No name means that no parameter is wanted, which is no mistake. So -1 stands for both "none"
    // and "unknown", and only the second is reported.
    if (name.empty()) return -1;
    int found = _to.FindParameter(HashOf(name));
    if (found >= 0) return found;
    std::vector<std::string_view> known;
    for (const auto& parameter : _to.Parameters) known.push_back(parameter.Name);
    _problems.AddUnknown(line, format("there is no parameter \"{}\"", name), name, known);
    return -1;
  }

  void ReadLayer(const Layer& text, int line) {
    // The states of a layer lie together in States, from FirstState on. If the first layer has 3
    // states, the second begins at 3.
    AnimatorController::Layer layer{text.Name, text.Weight, text.Adds, text.Ik, int(_to.States.size()), 0, {}};
    if (text.Name.empty()) _problems.Add(line, "a layer needs a \"name\"");
    // Added before its states are read, because ReadState takes the last layer as the one it
    // belongs to. The count is therefore set afterwards in the list and not in this local copy.
    _to.Layers.push_back(layer);
    for (const auto& [name, value] : text.States.Value.Fields()) ReadState(name, value, text);
    _to.Layers.back().StateCount = int(_to.States.size()) - layer.FirstState;
    if (!_to.Layers.back().StateCount)
      _problems.Add(line, format("the layer \"{}\" needs \"states\", if only an empty one", text.Name));
  }

  void ReadState(const std::string& name, const Value& value, const Layer& layer) {
    // Exactly one is added for each state, also when something in it is wrong, so _texts and
    // States keep the same indices. ReadTransitions depends on it.
    _texts.emplace_back();
    State& text = _texts.back();
    // The other state is looked up in the layer's raw text, so it may stand before or after this
    // one. Its fields are read first and this state's own are read over them. What the other would
    // itself take by "like" is not followed.
    if (const Value* like = value.Find("like")) {
      if (const Value* other = layer.States.Value.Find(like->Text())) {
        ReadRecord(*detail::RecordOf<State>(), &text, *other, _reading);
      } else {
        std::vector<std::string> known;
        for (const auto& [each, state] : layer.States.Value.Fields()) known.push_back(each);
        _problems.AddUnknown(like->Line, format("the layer {} has no state \"{}\"", layer.Name, like->Text()),
                             like->Text(), known);
      }
    }
    ReadRecord(*detail::RecordOf<State>(), &text, value, _reading);
    text.Line = value.Line;
    AnimatorController::State state;
    state.Name = name;
    state.FullName = layer.Name + "." + name;
    state.Hash = HashOf(name);
    state.ShortHash = HashOf(ShortName(name));
    state.FullHash = HashOf(state.FullName);
    // 0 means no tag.
    state.Tag = text.Tag.empty() ? 0 : HashOf(text.Tag);
    state.Layer = int(_to.Layers.size()) - 1;
    state.Start = text.Start;
    state.Speed = text.Speed;
    state.SpeedBy = FindParameter(text.SpeedBy, value["speedBy"].Line);
    state.OffsetBy = FindParameter(text.OffsetBy, value["offsetBy"].Line);
    state.Loop = text.Loop;

    // A clip that isn't found still becomes a sample, with Clip -1. Code that uses the index must
    // test it first, as the length below and the paths in Read do.
    if (!text.Clip.empty()) state.Samples.push_back({FindClip(text.Clip, value["clip"].Line, layer.Adds)});
    const Value& blend = text.Blend.Value;
    // "blend" is one parameter's name, or a list of one or two. BlendY is looked up only when
    // BlendX was found, so an unknown first name leaves the state without either.
    state.BlendX = FindParameter(blend.IsList() && blend.Size() ? blend.Items()[0].Text() : blend.Text(), blend.Line);
    if (blend.Items().size() == 2 && state.BlendX >= 0)
      state.BlendY = FindParameter(blend.Items()[1].Text(), blend.Line);
    // How many values follow the name of a clip. One more may come after them and is 1 when left
    // out. With one value, parts[1] and parts[numbers] are the same, so ["Walk", 1.5] has 1.5 as
    // both X and Y; with two, ["Walk", 0, 1] has X 0 and Y 1.
    size_t numbers = state.BlendY < 0 ? 1 : 2;
    for (const Value& clip : text.Clips.Value.Items()) {
      const auto& parts = clip.Items();
      if (parts.size() != numbers + 1 && parts.size() != numbers + 2)
        _problems.Add(clip.Line, numbers == 1 ? "a clip of a blend is [\"Name\", value]"
                                              : "a clip of a blend is [\"Name\", x, y]");
      else
        state.Samples.push_back({FindClip(parts[0].Text(), clip.Line, layer.Adds), parts[1].Float(),
                                 parts[numbers].Float(), parts.size() > numbers + 1 ? parts.back().Float() : 1});
    }
    // Cut before the sort, so that the clips written first are the ones that stay, whatever their
    // values.
    if (state.Samples.size() > AnimatorController::MostSamples) {
      _problems.Add(value.Line, format("a blend has at most {} clips", AnimatorController::MostSamples));
      state.Samples.resize(AnimatorController::MostSamples);
    }
    // Along one parameter the samples go up by X, and those with equal X keep their written order.
    // With two parameters there is no such order and they stay as written.
    if (state.BlendX >= 0 && state.BlendY < 0)
      std::stable_sort(state.Samples.begin(), state.Samples.end(),
                       [](const auto& a, const auto& b) { return a.X < b.X; });
    // A written length wins and is marked as the state's own. Otherwise a single clip gives its
    // duration, taken from the model through _wanted because the rig isn't built yet. A blend
    // without a length keeps the default.
    if (text.Length > 0) state.Length = text.Length, state.OwnLength = true;
    else if (state.Samples.size() == 1 && state.Samples[0].Clip >= 0 &&
             _wanted[size_t(state.Samples[0].Clip)].Clip->Duration > 0)
      state.Length = _wanted[size_t(state.Samples[0].Clip)].Clip->Duration;

    for (const auto& [event, times] : text.Events.Value.Fields()) {
      // An event has one time or a list of them: "step": [0.25, 0.75] becomes two events with the
      // same text. They are sorted afterwards, since the text goes by event and not by time.
      if (times.IsNumber()) state.Events.push_back({times.Float(), event});
      for (const Value& time : times.Items()) state.Events.push_back({time.Float(), event});
    }
    std::stable_sort(state.Events.begin(), state.Events.end(),
                     [](const auto& a, const auto& b) { return a.Time < b.Time; });
    for (const auto& [parameter, keys] : text.Curves.Value.Fields()) ReadCurve(state, parameter, keys);
    ReadPath(state, text.Path.Value);
    // The behaviours of a state lie together too. The count is the difference and not the size of
    // the written list, because ReadBehaviour adds nothing for an unknown type.
    state.FirstBehaviour = int(_to.Behaviours.size());
    for (const Value& behaviour : text.Behaviours.Value.Items()) ReadBehaviour(behaviour);
    state.BehaviourCount = int(_to.Behaviours.size()) - state.FirstBehaviour;
    _to.States.push_back(std::move(state));
  }

  int FindClip(std::string_view name, int line, bool adds) {
    const ModelFile* model = _model;
    std::shared_ptr<const ModelFile> other;
    std::string_view own = name;
    // "File:Walk" takes the clip Walk from another model file; without a colon the controller's
    // own model is searched.
    if (size_t colon = name.find(':'); colon != std::string_view::npos) {
      other = ModelFile::Load(name.substr(0, colon));  // stays loaded
      model = other.get();
      own = name.substr(colon + 1);
    }
    // Without the controller's own model no clip is looked up, not even one from another file, and
    // nothing more is reported.
    if (name.empty() || !_model || !model) return -1;  // a missing model was said once already
    std::vector<std::string_view> known;
    for (const ModelFile::Clip& clip : model->Clips) {
      known.push_back(clip.Name);
      if (clip.Name != own) continue;
      // States that want the same clip in the same way share one entry. The place in _wanted is
      // the index that samples keep, so entries are only ever added at the end.
      Rig::Wanted wanted{model, &clip, adds};
      auto found = std::find(_wanted.begin(), _wanted.end(), wanted);
      if (found == _wanted.end()) found = _wanted.insert(found, wanted);
      return int(found - _wanted.begin());
    }
    _problems.AddUnknown(line, format("the model has no clip \"{}\"", name), own, known);
    return -1;
  }

  void ReadCurve(AnimatorController::State& state, std::string_view name, const Value& keys) {
    int parameter = FindParameter(name, keys.Line);
    if (parameter < 0) return;
    AnimatorController::CurveOf curve{parameter, {}};
    ReadValue(*KindOf<Curve>(), &curve.Values, keys, _reading);
    state.Curves.push_back(std::move(curve));
    auto& all = _to.CurveParameters;
    // Listed once, however many states have a curve for the parameter.
    if (std::find(all.begin(), all.end(), parameter) == all.end()) all.push_back(parameter);
  }

  void ReadPath(AnimatorController::State& state, const Value& keys) {
    constexpr int Steps = 30;
    struct Key {
      float Time;
      Vec3 Position;
      float Yaw;
    };
    // A path starts at time 0 from no movement and no turn, so the text needs no key for that.
    std::vector<Key> read{{0, {}, 0}};
    for (const Value& key : keys.Items()) {
      const auto& parts = key.Items();
      // One bad key drops the whole path: it returns before any step is made. The state can then
      // still get the path of its clip in Read.
      if (parts.size() != 4 && parts.size() != 5)
        return _problems.Add(key.Line, "a key of a path is [time, x, y, z] or [time, x, y, z, yaw]");
      read.push_back({parts[0].Float(),
                      {parts[1].Float(), parts[2].Float(), parts[3].Float()},
                      parts.size() == 5 ? parts[4].Float() : 0});
    }
    if (keys.Items().empty()) return;
    for (int i = 0; i <= Steps; ++i) {
      // Makes 31 poses at equal times from 0 to 1. With one key [0.5, 0, 0, 2], the step at 0.2
      // lies between 0 and 0.5, so its part is 0.4 and z is 0.8. The search stops at the first key
      // that isn't earlier, so keys must be written in order of time.
      float time = float(i) / Steps;
      size_t next = 1;
      while (next + 1 < read.size() && read[next].Time < time) ++next;
      const Key &a = read[next - 1], &b = read[next];
      float part = InverseLerp(a.Time, b.Time, time);
      // The yaw is mixed as a number and only then made a rotation. So a path can turn by more
      // than half a turn between two keys, which mixing two rotations could not show.
      state.Path.Steps.push_back(
          {Lerp(a.Position, b.Position, part), Quat::Euler(0, Lerp(a.Yaw, b.Yaw, part), 0), Vec3::One});
    }
  }

  void ReadBehaviour(const Value& value) {
    const std::string& name = value["type"].Text();
    const TypeInfo* type = Types::Find(name);
    // The type must exist and be a StateBehaviour. The suggestions leave out types that have no
    // Create, as these can't be made.
    if (!type || !type->Is(IdOf<StateBehaviour>())) {
      std::vector<std::string_view> known;
      for (const TypeInfo* each : Types::All())
        if (each->Is(IdOf<StateBehaviour>()) && each->Create) known.push_back(each->Name);
      return _problems.AddUnknown(value.Line, format("there is no state behaviour \"{}\"", name), name, known);
    }
    // Tried once, for what is misspelt. What names things of the scene is found for each animator.
    Value tried = value;
    for (const Field& field : type->Fields)
      if (field.Kind->Shape == Shape::Event || (field.Kind->Shape == Shape::Reference && !IsAsset(*field.Kind)))
        tried.Remove(field.Name);
    // This one lives only to the end of the method. What is kept is the type and the full value,
    // with the fields that were removed for the trial.
    std::unique_ptr<Referable> behaviour(type->Make());
    ReadRecord(*type, type->As(behaviour.get(), type->Id), tried, _reading);
    _to.Behaviours.push_back({type, value});
  }
  // An asset is found without a scene, so references to one stay in the trial.
  static bool IsAsset(const engine::Kind& reference) {
    const TypeInfo* wanted = Types::Find(reference.Wanted);
    return wanted && wanted->Is(IdOf<Asset>());
  }

  // --- transitions ---
  void ReadTransitions(const Layer& text, const AnimatorController::Layer& layer) {
    int end = layer.FirstState + layer.StateCount;
    for (const Value& value : text.Go.Value.Items()) {
      Transition go = ReadTransition(value);
      // "from" is one pattern or a list, and when left out it means every state of the layer.
      std::vector<std::string> from;
      if (go.From.Value.IsList()) ReadValue(*KindOf<std::vector<std::string>>(), &from, go.From.Value, _reading);
      else from.push_back(go.From.Value.IsNull() ? "*" : go.From.Value.Text());
      // Patterns work in order and a later one overrules an earlier: ["*", "-Die"] first marks all
      // states and then takes Die out again. A pattern that fits no state is reported.
      std::vector<bool> leaves(size_t(layer.StateCount));
      for (std::string_view pattern : from) {
        bool out = pattern.starts_with('-'), any = false;
        pattern.remove_prefix(out);
        for (int i = 0; i < layer.StateCount; ++i)
          if (Fits(_to.States[size_t(layer.FirstState + i)].Name, pattern)) any = true, leaves[size_t(i)] = !out;
        if (!any) UnknownState(go.From.Value.Line, pattern, layer);
      }
      // The layer's transitions are copied into each state that they leave, except the one they
      // lead to, so "*" doesn't make a state restart itself. A state's own "go" may name itself.
      // In each list the layer's come first, then the state's own, then "then".
      for (const AnimatorController::Transition& made : Make(go, value.Line, layer))
        for (int i = 0; i < layer.StateCount; ++i)
          if (leaves[size_t(i)] && layer.FirstState + i != made.To)
            _to.States[size_t(layer.FirstState + i)].Go.push_back(made);
    }
    for (int i = layer.FirstState; i < end; ++i) {
      const State& state = _texts[size_t(i)];
      auto& all = _to.States[size_t(i)].Go;
      for (const Value& value : state.Go.Value.Items())
        for (AnimatorController::Transition& made : Make(ReadTransition(value), value.Line, layer))
          all.push_back(std::move(made));
      if (state.Then.empty()) continue;
      // "then" is short for a transition at time 1 without conditions, with the fade of the state.
      // It is built by hand and so needs no "if".
      Transition then;
      then.To = state.Then;
      then.Fade = state.Fade;
      then.At = 1;
      for (AnimatorController::Transition& made : Make(then, state.Line, layer)) all.push_back(std::move(made));
    }
  }

  Transition ReadTransition(const Value& value) {
    Transition go;
    ReadRecord(*detail::RecordOf<Transition>(), &go, value, _reading);
    if (go.If.empty() && go.At < 0) _problems.Add(value.Line, "a transition needs an \"if\" or an \"at\"");
    return go;
  }

  // One for each of the alternatives in its conditions; none when something in it is wrong.
  std::vector<AnimatorController::Transition> Make(const Transition& text, int line,
                                                   const AnimatorController::Layer& layer) {
    AnimatorController::Transition go;
    // The layer must be an element of _to.Layers and not a copy, because its index comes from its
    // address. The search stays in that layer, so a transition can't lead into another.
    go.To = _to.FindState(HashOf(text.To), int(&layer - _to.Layers.data()));
    if (go.To < 0) {
      UnknownState(line, text.To, layer);
      return {};
    }
    const Value& fade = text.Fade.Value;
    float share = 0;
    // A number is in seconds. A text such as "25%" loses its last letter, is read as 25 and kept
    // as 0.25, with FadeIsShare set to tell it from a quarter of a second.
    if (fade.IsNumber()) go.Fade = fade.Float();
    else if (fade.Text().ends_with('%') &&
             ParseFloat(std::string_view(fade.Text()).substr(0, fade.Text().size() - 1), share))
      go.Fade = share / 100, go.FadeIsShare = true;
    else if (!fade.IsNull()) _problems.Add(fade.Line, "\"fade\" is a number of seconds, or a text like \"25%\"");
    go.At = text.At;
    const Value& start = text.Start.Value;
    if (start.Text() == "same") go.From = go.Same;
    else if (start.Text() == "turned") go.From = go.Turned;
    else if (start.IsText()) _problems.Add(start.Line, "\"start\" is a normalised time, \"same\" or \"turned\"");
    go.Start = start.Float();
    go.Firm = text.Firm;

    std::vector<AnimatorController::Transition> all;
    // & binds closer than |, so "Grounded & Speed > 0.1 | Jump" makes two transitions, the first
    // with two conditions and the second with one. Without an "if" there is one empty part and so
    // one transition with no conditions. A wrong condition drops all of them, since leaving it out
    // would let the transition happen too easily.
    for (std::string_view alternative : Split(text.If, '|')) {
      AnimatorController::Transition one = go;
      for (std::string_view condition : Split(alternative, '&'))
        if (!condition.empty() && !ReadCondition(condition, line, one.If)) return {};
      all.push_back(std::move(one));
    }
    return all;
  }

  bool ReadCondition(std::string_view text, int line, std::vector<AnimatorController::Condition>& to) {
    using Condition = AnimatorController::Condition;
    // Tried in this order, with the signs of two letters first. If "<" came before "<=", the text
    // "Speed<=2" would be split into "Speed" and "=2".
    static constexpr std::pair<std::string_view, Condition::Sign> Signs[] = {
        {"!=", Condition::Unequal}, {"<=", Condition::AtMost}, {">=", Condition::AtLeast},
        {"=", Condition::Equal},    {"<", Condition::Less},    {">", Condition::Greater}};
    for (auto [sign, is] : Signs) {
      size_t at = text.find(sign);
      if (at == std::string_view::npos) continue;
      int parameter = FindParameter(Trim(text.substr(0, at)), line);
      std::string_view given = Trim(text.substr(at + sign.size()));
      if (parameter < 0) return false;
      const auto& names = _to.Parameters[size_t(parameter)].Names;
      float value = 0;
      // What isn't a number must be one of the parameter's named values. Both end up as a float,
      // so later checks needn't know the names.
      if (!ParseFloat(given, value)) {
        auto found = std::find_if(names.begin(), names.end(), [&](const auto& name) { return name.first == given; });
        if (found == names.end()) {
          std::vector<std::string_view> known;
          for (const auto& name : names) known.push_back(name.first);
          _problems.AddUnknown(line, format("\"{}\" is no value of {}", given, _to.Parameters[size_t(parameter)].Name),
                               given, known);
          return false;
        }
        value = float(found->second);
      }
      to.push_back({is, parameter, value});
      return true;
    }
    // No sign was found, so this is a switch: "Grounded" is kept as unequal to 0 and "!Grounded"
    // as equal to 0. Numbers are refused here and must be compared.
    bool holds = !text.starts_with('!');
    int parameter = FindParameter(Trim(text.substr(holds ? 0 : 1)), line);
    if (parameter < 0) return false;
    if (Kind kind = _to.Parameters[size_t(parameter)].Kind; kind == Kind::Int || kind == Kind::Float) {
      _problems.Add(line, format("{} is a number: compare it with one", _to.Parameters[size_t(parameter)].Name));
      return false;
    }
    to.push_back({holds ? Condition::Unequal : Condition::Equal, parameter, 0});
    return true;
  }

  void UnknownState(int line, std::string_view name, const AnimatorController::Layer& layer) {
    std::vector<std::string_view> known;
    for (int i = 0; i < layer.StateCount; ++i) known.push_back(_to.States[size_t(layer.FirstState + i)].Name);
    _problems.AddUnknown(line, format("the layer {} has no state \"{}\"", layer.Name, name), name, known);
  }

  // --- bones ---
  void UnknownNode(int line, std::string_view what, std::string_view name) {
    std::vector<std::string_view> known;
    for (const ModelFile::Node& node : _model->Nodes) known.push_back(node.Name);
    _problems.AddUnknown(line, format("{}: the model has no bone \"{}\"", what, name), name, known);
  }

  // Goes up through the parents. A node counts as below itself, and a node of -1 is below nothing.
  bool IsBelow(int node, int other) const {
    while (node >= 0 && node != other) node = _model->Nodes[size_t(node)].Parent;
    return node >= 0;
  }

  void ReadMask(const Layer& text, AnimatorController::Layer& layer, int line) {
    // Without a mask Shares stays empty, which differs from a mask that leaves all bones at 0.
    if (text.Mask.empty()) return;
    layer.Shares.assign(_to.Rig.Bones.size(), 0);
    for (std::string_view name : text.Mask) {
      bool out = name.starts_with('-');
      name.remove_prefix(out);
      // Each name covers a bone and all below it, and later names overrule earlier ones: ["Spine",
      // "-LeftArm"] gives 1 to the spine's branch and then 0 to the arm. As all bones start at 0,
      // a mask with nothing but "-" names takes in none.
      int branch = _model->FindNode(name);
      if (branch < 0) UnknownNode(line, "mask", name);
      for (size_t i = 0; i < layer.Shares.size() && branch >= 0; ++i)
        if (IsBelow(_model->FindNode(_to.Rig.Bones[i]), branch)) layer.Shares[i] = out ? 0 : 1;
    }
  }

  // The place of a node in the model as it stands unanimated. Parents are multiplied from the left
  // on the way up: for C below B below A this gives A * (B * C).
  Pose PlaceOf(int node) const {
    Pose pose;
    for (; node >= 0; node = _model->Nodes[size_t(node)].Parent) pose = _model->Nodes[size_t(node)].Local * pose;
    return pose;
  }

  void ReadLimb(std::string_view name, const Value& value) {
    static constexpr std::string_view Names[] = {"LeftHand", "RightHand", "LeftFoot", "RightFoot"};
    auto which = std::find(std::begin(Names), std::end(Names), name);
    if (which == std::end(Names))
      return _problems.AddUnknown(value.Line, format("there is no limb \"{}\"", name), name, Names);
    // The text is "Bone/Socket" or just "Bone", in which case first and last part are the same and
    // the bone is its own socket. Parts between them are not looked at.
    auto path = Split(value.Text(), '/');
    int bone = _model->FindNode(path[0]), socket = _model->FindNode(path.back());
    if (bone < 0 || socket < 0) return UnknownNode(value.Line, name, bone < 0 ? path[0] : path.back());
    // The place in Names is used as the Limb, so both must keep the same order, with the feet
    // after the hands for the test below.
    auto limb = Limb(which - Names);
    Pose own = PlaceOf(bone), goal = PlaceOf(socket);
    // The sole is taken straight below the foot bone at height 0, so the model must stand on 0: a
    // foot at (0.1, 0.09, 0) has its goal at (0.1, 0, 0). A hand's turn is multiplied from the
    // right, so it works in the axes of the socket.
    if (limb >= Limb::LeftFoot) goal = {{own.Position.x, 0, own.Position.z}, Quat::Identity, Vec3::One};  // the sole
    else goal.Rotation = goal.Rotation * Quat::Look(Vec3::Up, limb == Limb::LeftHand ? Vec3::Right : -Vec3::Right);
    // Kept relative to the bone. The bone's pose times this gives the goal wherever the bone goes,
    // and the inverse leads from a goal back to the bone.
    _to.Limbs[size_t(limb)] = {std::string(path[0]), own.Inverse() * goal};
  }

  AnimatorController& _to;
  const ModelFile* _model;
  Problems& _problems;
  Reading _reading;
  std::vector<State> _texts;  // of each state
  // The clips of all states, in the order in which they were first asked for.
  std::vector<Rig::Wanted> _wanted;
};

const Kind* SpecialKind<AnimatorController::Text>::Get() {
  static const Kind kind = [] {
    // Takes the value over unread, so any form is accepted here and judged later by the code that
    // knows what it means. Writing gives the same value back.
    Kind made = detail::BasicKind<Text>(Shape::Special, "a value");
    made.Read = [](void* to, const Value& from, const Reading&) { static_cast<Text*>(to)->Value = from; };
    made.Write = [](const void* from) { return static_cast<const Text*>(from)->Value; };
    return made;
  }();
  return &kind;
}

void AnimatorController::Describe(Type<AnimatorController>& type) {
  type.Field("model", &AnimatorController::_model);
  type.Field("root", &AnimatorController::_root);
  type.Field("parameters", &AnimatorController::_parameters);
  type.Field("limbs", &AnimatorController::_limbs);
  type.Field("layers", &AnimatorController::_layers);
}

void AnimatorController::OnLoaded() {
  Problems problems(Assets::Shown(Assets::FileOf(IdOf<AnimatorController>(), Key)));
  // The loaded model is held until the whole statement ends, so the plain pointer is good for all
  // of Build. A controller that names no model is built with null.
  Build(_model.empty() ? nullptr : ModelFile::Load(_model).get(), problems);
}

void AnimatorController::Build(const ModelFile* model, Problems& problems) {
  // The reader only appends to these lists. Without clearing them, a second Build would double
  // everything, and the searches would find the old entries first.
  Parameters.clear();
  States.clear();
  Layers.clear();
  Behaviours.clear();
  CurveParameters.clear();
  Rig = {};
  ControllerReader(*this, model, problems).Read();
}

int AnimatorController::FindParameter(uint32_t hash) const {
  for (size_t i = 0; i < Parameters.size(); ++i)
    if (Parameters[i].Hash == hash) return int(i);
  return -1;
}

int AnimatorController::FindState(uint32_t hash, int layer) const {
  // With layer -1 the first layer that has a match wins, even if it matches by short name and a
  // later layer has the exact name. A layer that doesn't exist gives -1.
  for (int at = 0; at < int(Layers.size()); ++at) {
    if (layer >= 0 && at != layer) continue;
    // A short name counts only when no state of the layer has the hash as its name or full name.
    // With "Primary.Idle" and then "Idle" in one layer, "Idle" finds the second; without that one
    // it finds "Primary.Idle", the first of its short name.
    int byShortName = -1;
    for (int i = Layers[size_t(at)].FirstState, end = i + Layers[size_t(at)].StateCount; i < end; ++i) {
      const State& state = States[size_t(i)];
      if (state.Hash == hash || state.FullHash == hash) return i;
      if (state.ShortHash == hash && byShortName < 0) byShortName = i;
    }
    if (byShortName >= 0) return byShortName;
  }
  return -1;
}

int AnimatorController::FindLayer(std::string_view name) const {
  for (size_t i = 0; i < Layers.size(); ++i)
    if (Layers[i].Name == name) return int(i);
  return -1;
}

}  // namespace engine
