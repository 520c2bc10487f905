#pragma once

#include "Common.h"

class SelectableObjectsController;

// How a controller tells a thing that it is the selected one, or no more.
class ISelectableObject {
 public:
  virtual ~ISelectableObject() = default;
  virtual bool IsSelected() const = 0;
  virtual void ISelect() = 0;
  virtual void IDeselect() = 0;
};

// One of several things, on a canvas or in the world, of which the player selects one at most.
class SelectableObject : public Component, public ISelectableObject {
 public:
  SceneEvent<> SelectEvent, DeselectEvent;
  std::vector<Ref<Object>> Activated;  // on while it is selected
  bool CanSelect = true;
  Ref<SelectableObjectsController> Owner;  // set by that

  // Both ask its owner, and do nothing without one.
  void Select();
  void Deselect();

  bool IsSelected() const override { return _isSelected; }
  void ISelect() override;
  void IDeselect() override;

  static void Describe(Type<SelectableObject>& type);

 protected:
  virtual void OnSelected() {}
  virtual void OnDeselected() {}

 private:
  void ShowActivated();

  bool _isSelected = false;
};

// Keeps at most one of its objects selected.
class SelectableObjectsController : public Component {
 public:
  bool AutoFind = false;  // Objects are all those below it, switched on or not
  bool DeselectOnDisable = false;
  std::vector<Ref<SelectableObject>> Objects;
  SceneEvent<SelectableObject*> SelectEvent, DeselectEvent;

  void Init();                             // becomes the owner of all Objects
  void RegItem(SelectableObject* object);  // takes it over from the owner that it had
  void DeleteObjects();
  int IndexOf(const SelectableObject* object) const;  // -1 when it isn't listed

  void Select(SelectableObject* object);    // deselects all first; nothing unless IsEnabled
  void Deselect(SelectableObject* object);  // also one that isn't selected
  void DeselectsAll();
  void DeselectWithoutNotify(SelectableObject* object);  // only the object's own event comes
  void DeselectAllWithoutNotify();

  bool IsEnabled() const { return _isEnabled; }
  void EnableSelection(bool enabled);  // false also deselects all

  static void Describe(Type<SelectableObjectsController>& type);

 protected:
  void OnCreate() override;
  void OnDisable() override;

 private:
  bool _isEnabled = true;
  int _choices = 0;  // tells when a listener has selected anew
};

// Says which selectable object a part belongs to.
class SelectableObjectRetarget : public Component {
 public:
  Ref<SelectableObject> Base;

  static void Describe(Type<SelectableObjectRetarget>& type) { type.Field("Base", &SelectableObjectRetarget::Base); }
};
