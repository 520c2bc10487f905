/*
 * Turns the state of the fingers into hook calls on components. UpdatePointers lets Find name the
 * element under a finger, then runs Press, Drag, Hover and Release in this order; what a finger
 * began is kept in touches from one call to the next. Find asks the canvases through Probe and
 * then the colliders, and TakerOf climbs from the element hit to the nearest object that answers
 * the kind of event. A press can be refused because of recentTaps, TapGuard or a gliding list.
 * Send and CenterOf reuse these steps for code that has no finger.
 */
#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/input/Gestures.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/EventTrigger.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/SingleTap.h"
#include "engine/ui/widgets/TapGuard.h"

// The pointer half of Ui: finds what a finger touches and tells it.
namespace engine {

// --- what lies under a point -----------------------------------------------------------------------------------------
namespace {

// Searches one canvas depth first, front to back: the last child comes first, and an object comes
// after its children. The result of Found decides whether the first hit ends the search or all
// hits are gathered.
template <class Call>
struct Probe {
  Vec2 Pixel;
  Vec3 Point;  // in the world, on the canvas's plane
  Call Found;  // true to stop looking

  bool Children(Object* object, bool blocks) {
    const std::vector<Object*>& children = object->Children();
    for (size_t i = children.size(); i-- > 0;)
      if (children[i]->ActiveSelf() && Look(children[i], blocks)) return true;
    return false;
  }

  bool Look(Object* object, bool blocks) {
    Vec3 local = object->ToLocal(Point);
    // RectTransform::Of gives an object without a rectangle one that fills its parent, so a mere
    // look can add a component.
    bool inside = RectTransform::Of(object)->Rect().Contains({local.x, local.y}), masked = false, stops = false;
    for (Component* component : object->Components()) {
      auto* part = static_cast<UiPart*>(component->Info()->As(component, IdOf<UiPart>()));
      if (!part) continue;
      if (!part->Enabled()) {
        if (part->Kind() == UiPart::Part::Canvas) return false;
        continue;
      }
      if (part->Kind() == UiPart::Part::Group) {
        auto* group = static_cast<CanvasGroup*>(part);
        // A group that lets touches through does so for what is below it too, unless a group
        // further down ignores its parents: then the bracket is true and that group's
        // BlocksTouches decides alone.
        blocks = (group->IgnoreParents || blocks) && group->BlocksTouches;
      }
      masked |= part->Kind() == UiPart::Part::Mask && !inside;
      stops |= inside && part->StopsTouches() && part->AcceptsTouch(Pixel);
    }
    // Children are asked even while blocks is false, since a group below may turn it on again.
    // Outside a mask nothing is found: masked shuts out the children, and stops needs the point
    // inside.
    return (!masked && Children(object, blocks)) || (stops && blocks && Found(object));
  }
};

template <class Call>
void LookAt(Vec2 pixel, Call found) {
  const std::vector<Canvas*>& all = Canvas::All();
  // Later canvases are asked first. Nested ones are skipped, as the search reaches them through
  // their root, and the pixel is projected anew onto the plane of each root.
  for (size_t i = all.size(); i-- > 0;) {
    if (!all[i]->IsRoot()) continue;
    Probe<Call> probe{pixel, all[i]->FromScreen(pixel), found};
    if (probe.Look(all[i]->Self(), true)) return;
  }
}

}  // namespace

Object* Ui::At(Vec2 pixel) {
  Object* first = nullptr;
  LookAt(pixel, [&](Object* object) { return first = object, true; });
  return first;
}

std::vector<Object*> Ui::AllAt(Vec2 pixel) {
  std::vector<Object*> all;
  LookAt(pixel, [&](Object* object) { return all.push_back(object), false; });
  return all;
}

// --- telling it ------------------------------------------------------------------------------------------------------
namespace {

struct PointerHook {
  engine::Hook Hook;
  void (Component::*Method)(const PointerEvent&);
};
// Takes and Tell index this with int(kind), so the rows must stay in the order of PointerKind.
const PointerHook PointerHooks[] = {
    {Hook::PointerDown, Hooks::PointerDown},   {Hook::PointerUp, Hooks::PointerUp},
    {Hook::PointerClick, Hooks::PointerClick}, {Hook::PointerEnter, Hooks::PointerEnter},
    {Hook::PointerExit, Hooks::PointerExit},   {Hook::PointerOver, Hooks::PointerOver},
    {Hook::BeginDrag, Hooks::BeginDrag},       {Hook::Drag, Hooks::Drag},
    {Hook::EndDrag, Hooks::EndDrag},
};

// An EventTrigger has to take this very kind, or another enabled component on the object must have
// the hook. Otherwise TakerOf goes on to the parent, so a trigger for clicks does not keep a drag
// from the list above it.
bool Takes(const Object* object, PointerKind kind) {
  Hook hook = PointerHooks[int(kind)].Hook;
  if (!Hooks::Takes(object, hook)) return false;
  const auto* trigger = object->Get<EventTrigger>();
  if (!trigger || trigger->Takes(kind)) return true;
  return std::any_of(object->Components().begin(), object->Components().end(), [&](const Component* component) {
    return component != trigger && component->Info()->Has(hook) && component->EnabledAndActive();
  });
}

Object* TakerOf(Object* object, PointerKind kind) {
  while (object && !Takes(object, kind)) object = object->Parent();
  return object;
}

void Tell(const Ref<Object>& object, PointerKind kind, const PointerEvent& event) {
  if (object) Hooks::Call(object.Get(), PointerHooks[int(kind)].Hook, PointerHooks[int(kind)].Method, event);
}

// A finger that is down, and who answers it.
struct Touch {
  int Finger = 0;
  Ref<Object> Holder;  // took the press: gets the release too, wherever that happens
  Ref<Object> Clicked, Dragged, Over;
  // Dragging means that BeginDrag was told, so EndDrag is due on release. OnCanvas is false for a
  // press on a collider or on nothing.
  bool Dragging = false, OnCanvas = false;
};
std::vector<Touch> touches;
Ref<Selectable> lastPressed;

struct Found {
  Ref<Object> Element;
  bool OnCanvas = false;
};

// Canvases first; behind them, colliders as the main camera sees them.
Found Find(PointerEvent& event) {
  Found found{Ui::At(event.Position), true};
  if (!found.Element) {
    found.OnCanvas = false;
    if (Camera* camera = Camera::Main()) {
      ViewRay ray = camera->ScreenToRay(event.Position);
      RayHit hit;
      if (Physics::Raycast(ray.Origin, ray.Direction, hit)) {
        found.Element = hit.Self();
        event.Point = hit.Point;
      }
    }
  }
  event.Target = found.Element.Get();
  return found;
}

// A quick second tap is meant for the control that the first one hit, as that was then: not for one that has come in
// its place since, and not for the next thing that it sells.
struct RecentTap {
  Ref<Selectable> Control;
  Rect Place;
  Vec2 At;
  double Time;

  double Age() const { return Clock::Real() - Time; }
};
std::vector<RecentTap> recentTaps;  // several fingers may take turns

bool IsSecondPurchase(const Selectable* control) {
  const auto* single = control ? control->Get<SingleTap>() : nullptr;
  return single && std::ranges::any_of(recentTaps, [&](const RecentTap& tap) {
           return tap.Control == control && tap.Age() < single->HoldTime;
         });
}

// The element must not be null. Besides the guard, a press is refused when another control was
// tapped less than QuickTapTime ago, its place at that time covers the point, and the point lies
// within 0.4 inch of that tap: 160 pixels at 400 dpi. A second tap on the same control passes
// unless SingleTap holds it.
bool IsMeantForAnother(const Object* element, Vec2 at) {
  if (TapGuard::HoldsFor(element) > 0) return true;
  const auto* control = element->GetInParents<Selectable>();
  return control && (IsSecondPurchase(control) || std::ranges::any_of(recentTaps, [&](const RecentTap& tap) {
                       return tap.Control != control && tap.Age() < TapGuard::QuickTapTime && tap.Place.Contains(at) &&
                              Distance(tap.At, at) < 0.4f * Screen::Dpi();
                     }));
}

void RememberTap(const Object* clicked, Vec2 at) {
  std::erase_if(recentTaps, [](const RecentTap& tap) { return tap.Age() >= TapGuard::QuickTapTime; });
  auto* control = clicked->Get<Selectable>();
  auto* area = clicked->Get<RectTransform>();
  if (control && area && area->RootCanvas()) recentTaps.push_back({control, area->ScreenRect(), at, Clock::Real()});
}

// A finger on a list that still glides stops it, and means nothing that happens to pass there.
bool StopsGliding(const Object* element) {
  bool glides = false;
  for (const Object* object = element; object; object = object->Parent())
    if (auto* list = object->Get<ScrollView>(); list && list->Glides()) {
      list->StopMovement();
      glides = true;
    }
  return glides;
}

void Press(Touch& touch, const Found& found, const PointerEvent& event) {
  Object* element = found.Element.Get();
  touch.OnCanvas = found.OnCanvas;
  if (found.OnCanvas) Input::MarkOverUi(touch.Finger, element);
  lastPressed = element && found.OnCanvas ? element->GetInParents<Selectable>() : nullptr;
  touch.Clicked = TakerOf(element, PointerKind::Click);
  touch.Dragged = TakerOf(element, PointerKind::Drag);
  // A refused press loses its click and gets no PointerDown, but Dragged is already set and stays:
  // the finger that stopped a list can drag it on.
  if (element && (StopsGliding(element) || IsMeantForAnother(element, event.Position))) {
    lastPressed = nullptr;
    touch.Clicked = nullptr;
    return;
  }
  Object* holder = TakerOf(element, PointerKind::Down);
  touch.Holder = holder ? holder : TakerOf(element, PointerKind::Up);
  if (holder) Tell(holder, PointerKind::Down, event);
}

void Drag(Touch& touch, const Finger& finger, const PointerEvent& event) {
  if (!touch.Dragged) return;
  bool far = Gestures::HasMoved(finger);  // colliders follow the finger all the same
  if (!touch.Dragging) {
    // On a canvas a drag begins once the finger has moved far enough; on a collider it begins in
    // the same pass as the press.
    if (touch.OnCanvas && !far) return;
    touch.Dragging = true;
    Tell(touch.Dragged, PointerKind::BeginDrag, event);
  }
  // A scroll view takes over from the button that was pressed.
  if (far && touch.Holder && touch.Dragged != touch.Holder) {
    // The old holder gets its release now, and emptying Holder keeps Release from telling it
    // twice. The click goes too, except where the dragged object is itself the one to be clicked.
    Tell(touch.Holder, PointerKind::Up, event);
    touch.Holder = nullptr;
    if (touch.Dragged != touch.Clicked) touch.Clicked = nullptr;
  }
  if (!touch.OnCanvas || finger.Move != Vec2()) Tell(touch.Dragged, PointerKind::Drag, event);
}

void Hover(Touch& touch, Object* now, const PointerEvent& event) {
  while (now && !Takes(now, PointerKind::Enter) && !Takes(now, PointerKind::Exit) && !Takes(now, PointerKind::Over))
    now = now->Parent();
  if (touch.Over != now) {
    Tell(touch.Over, PointerKind::Exit, event);
    touch.Over = now;
    Tell(touch.Over, PointerKind::Enter, event);
  }
  Tell(touch.Over, PointerKind::Over, event);
}

// The order is up, click, end of drag, exit. A click needs the same taker under the finger as at
// the press, so sliding from one button to another clicks neither.
void Release(Touch& touch, const Found& found, const PointerEvent& event) {
  Tell(touch.Holder, PointerKind::Up, event);
  // Two fingers may have come down before either was lifted.
  if (touch.Clicked && touch.Clicked == TakerOf(found.Element.Get(), PointerKind::Click) &&
      !IsSecondPurchase(touch.Clicked->Get<Selectable>())) {
    // Remembered before the click is told, as a listener may move or destroy the control, and its
    // place at the time of the tap is what counts.
    RememberTap(touch.Clicked.Get(), event.Position);
    Tell(touch.Clicked, PointerKind::Click, event);
  }
  if (touch.Dragging) Tell(touch.Dragged, PointerKind::EndDrag, event);
  Tell(touch.Over, PointerKind::Exit, event);
}

}  // namespace

void Ui::UpdatePointers() {
  static std::vector<Finger> fingers;  // listeners may change the list
  fingers.assign(Input::Fingers().begin(), Input::Fingers().end());
  for (const Finger& finger : fingers) {
    auto known =
        std::find_if(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.Finger == finger.Id; });
    if (finger.WentDown && known == touches.end()) {
      known = touches.insert(known, Touch());
      known->Finger = finger.Id;
    }
    if (known == touches.end()) continue;
    Touch touch = *known;
    PointerEvent event{finger.Id, finger.Position, finger.Move, finger.Start, nullptr, {}};
    Found found = Find(event);
    // What is told to one may end another.
    auto next = [&]() -> PointerEvent& { return event.Target = found.Element.Get(), event; };
    if (finger.WentDown) Press(touch, found, event);
    Drag(touch, finger, next());
    Hover(touch, found.Element.Get(), next());
    if (finger.WentUp) Release(touch, found, next());
    std::erase_if(touches, [&](const Touch& other) { return other.Finger == finger.Id; });
    if (!finger.WentUp) touches.push_back(touch);
  }
  if (!fingers.empty()) TapGuard::NoteTouch();
  // Fingers that a panel above the game claimed are gone without a release.
  for (size_t i = 0; i < touches.size(); ++i) {
    Touch touch = touches[i];
    if (Input::Find(touch.Finger)) continue;
    // Steps back so that the entry that moves into this slot is not skipped; at 0 the unsigned
    // index wraps, and ++i brings it back to 0.
    touches.erase(touches.begin() + ptrdiff_t(i--));
    // The holder still gets its up, the drag its end and the hover its exit, but a lost finger
    // never clicks.
    touch.Clicked = nullptr;
    Release(touch, {}, {touch.Finger, Input::Pointer(), {}, {}, nullptr, {}});
  }
}

// Gives an element that has come to lie under a finger already down the press that it missed.
// Fingers that went down or up just now are left to UpdatePointers; those held by another active
// object are left alone.
void Ui::PressAnew(Object* element) {
  auto heldElsewhere = [element](const Ref<Object>& holder) { return holder && holder != element && holder->Active(); };
  for (size_t i = 0; i < touches.size(); ++i) {
    Touch touch = touches[i];
    const Finger* finger = Input::Find(touch.Finger);
    if (!finger || finger->WentDown || finger->WentUp) continue;
    if (heldElsewhere(touch.Holder) || heldElsewhere(touch.Dragged)) continue;
    PointerEvent event{finger->Id, finger->Position, {}, finger->Position, nullptr, {}};
    Found found = Find(event);
    if (TakerOf(found.Element.Get(), PointerKind::Down) != element) continue;
    Press(touch, found, event);
    touches[i] = touch;
  }
}

void Ui::CancelClicks() {
  for (Touch& touch : touches) touch.Clicked = nullptr;
}

Selectable* Ui::LastPressed() { return lastPressed.Get(); }

Object* Ui::Send(Object* target, PointerKind kind, int finger) {
  Object* taker = TakerOf(target, kind);
  if (!taker) return nullptr;
  Vec2 middle = CenterOf(target).Pixel;
  Tell(taker, kind, {finger, middle, {}, middle, target, {}});
  return taker;
}

Ui::Reach Ui::CenterOf(const Object* element) {
  if (!element) return {{}, false, "there is no such object"};
  auto* object = const_cast<Object*>(element);
  PointerEvent event;
  auto* area = element->Get<RectTransform>();
  if (area && area->RootCanvas()) event.Position = area->ToScreen(area->Rect().Center());
  else if (Camera* camera = Camera::Main()) {
    Vec3 seen = camera->WorldToScreen(element->Position());
    event.Position = {seen.x, seen.y};
  }
  Object* hit = Find(event).Element.Get();

  // What lies on top does not cover the element if both lead to the same taker, as two pictures
  // inside one button do. Two missing takers do not count as the same.
  auto sameTaker = [&](PointerKind kind) {
    Object* taker = TakerOf(hit, kind);
    return taker && taker == TakerOf(object, kind);
  };
  Reach reach{event.Position, false, ""};
  const auto* control = element->GetInParents<Selectable>();
  if (!element->Active()) reach.Why = "inactive";
  else if (!Rect{0, 0, float(Screen::Width()), float(Screen::Height())}.Contains(reach.Pixel))
    reach.Why = "off the screen";
  else if (!hit) reach.Why = "nothing there takes touches";
  else if (!hit->IsBelow(element) && !sameTaker(PointerKind::Click) && !sameTaker(PointerKind::Down))
    reach.Why = "covered by " + hit->Path();
  else if (control && !control->IsInteractable()) reach.Why = "not interactable";
  else if (IsMeantForAnother(element, reach.Pixel)) reach.Why = "it has only just come there";
  reach.Tappable = reach.Why.empty();
  return reach;
}

}  // namespace engine
