/*
 * Renders a small set with its own camera into a texture and shows that in a canvas element.
 * Rebuild makes the texture, ties camera and element to it and raises an event, by which a
 * reprojector picks up the same texture for a second element. While the viewport is enabled its
 * set stands outside the canvas hierarchy, so the set itself watches its owner each frame, to go
 * back below it or end with it.
 */
#include "menus/preview/Image3DViewport.h"

#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Image.h"

// --- the viewport ----------------------------------------------------------------------------------------------------

void Image3DViewport::Rebuild() {
  Int2 size = Resolution;
  if (HeightByViewportAspect) {
    const Rect area = Viewport->Area()->Rect();
    // The width is kept and the height follows the element: 256 pixels wide on an area of 400 by
    // 300 gives 300 / 400 * 256 = 192. An area without width gives 0, and so no texture.
    size.y = area.width > 0 ? engine::RoundToInt(area.height / area.width * float(size.x)) : 0;
  }
  // Before the size check, so that a size of 0 also drops the old texture and leaves the camera
  // off.
  ReleaseTexture();
  if (size.x <= 0 || size.y <= 0) return;
  _texture = engine::RenderTexture::Create(size);
  _texture->Key = Self()->Name;
  RenderSource->Target = _texture.get();
  RenderSource->SetEnabled(true);
  Viewport->Texture = _texture.get();
  // Last, because listeners fetch the texture through GetTexture as soon as they are told.
  UpdateTextureEvent.Raise();
}

// A camera without a target would draw its set over the screen.
void Image3DViewport::ReleaseTexture() {
  if (RenderSource) {
    RenderSource->SetEnabled(false);
    RenderSource->Target = nullptr;
  }
  // The viewport owns the texture, so the camera has to let go of it before it is freed.
  _texture.reset();
}

void Image3DViewport::OnEnable() {
  constexpr float Near = 0.00001f;
  Object& set = *ContentRoot->Self();
  set.SetParent(nullptr, false);  // without the scale of the canvas
  set.SetActive(true);
  if (engine::Distance(Self()->Position(), ContentPosition) > Near) set.SetPosition(ContentPosition);
  engine::Graphics::LevelChanged.Add(this, &Image3DViewport::OnQualityChanged);
}

// The set isn't brought back here; its own OnFrame does that once it sees the owner inactive.
void Image3DViewport::OnDisable() { engine::Graphics::LevelChanged.Remove(this, &Image3DViewport::OnQualityChanged); }

void Image3DViewport::OnDestroy() { ReleaseTexture(); }

void Image3DViewport::OnQualityChanged(int) { StartRoutine(RestartCameraIE()); }

// Turns the camera off for the rest of the frame after a change of quality. It comes back only if
// there is a texture, as it would otherwise draw to the screen.
Routine Image3DViewport::RestartCameraIE() {
  RenderSource->SetEnabled(false);
  co_await EndOfFrame();
  RenderSource->SetEnabled(bool(_texture));
}

void Image3DViewport::Describe(Type<Image3DViewport>& type) {
  using Me = Image3DViewport;
  type.Field("Viewport", &Me::Viewport);
  type.Field("Resolution", &Me::Resolution);
  type.Field("HeightByViewportAspect", &Me::HeightByViewportAspect);
  type.Field("RenderSource", &Me::RenderSource);
  type.Field("ContentRoot", &Me::ContentRoot);
  type.Field("ContentPosition", &Me::ContentPosition);
  type.Operation("Rebuild", &Me::Rebuild);
}

// --- its set ---------------------------------------------------------------------------------------------------------

void Image3DViewportContent::OnFrame() {
  // Standing outside the owner's hierarchy, the set wouldn't be destroyed along with it.
  if (!Owner) Object::Destroy(Self());
  else if (!Owner->Self()->Active() && !Self()->IsBelow(Owner->Self())) Join();
}

void Image3DViewportContent::Join() { Self()->SetParent(Owner->Self(), false); }

void Image3DViewportContent::SetContent(Object* content, bool insantiate, bool deletePreviousContent) {
  // Comes before the null check, so a null content with insantiate set can still be used to remove
  // the previous object.
  if (deletePreviousContent && ContentObject) Object::Destroy(ContentObject.Get());
  if (insantiate && !content) return;
  // A copy goes below the content root; an object passed in as it is keeps its parent. Either way
  // its position and rotation are reset and its scale stays.
  ContentObject = insantiate ? Object::Instantiate(content, ContentRoot ? ContentRoot.Get() : Self()) : content;
  if (ContentObject) ContentObject->SetLocal({Vec3::Zero, Quat::Identity, ContentObject->LocalScale()});
}

void Image3DViewportContent::Describe(Type<Image3DViewportContent>& type) {
  using Me = Image3DViewportContent;
  type.Field("Owner", &Me::Owner);
  type.Field("ContentRoot", &Me::ContentRoot);
  type.Field("ContentObject", &Me::ContentObject);
  type.Operation("SetContent", &Me::SetContent);
}

// --- a second picture of it ------------------------------------------------------------------------------------------

void Image3DReprojectorViewport::OnEnable() {
  Source->UpdateTextureEvent.Add(this, &Image3DReprojectorViewport::OnTextureUpdate);
  // The source may have raised its event before this one listened, so the present texture is
  // fetched at once.
  OnTextureUpdate();
}

void Image3DReprojectorViewport::OnDisable() {
  if (Source) Source->UpdateTextureEvent.Remove(this, &Image3DReprojectorViewport::OnTextureUpdate);
}

void Image3DReprojectorViewport::OnTextureUpdate() { Viewport->Texture = Source->GetTexture(); }

void Image3DReprojectorViewport::Describe(Type<Image3DReprojectorViewport>& type) {
  type.Field("Source", &Image3DReprojectorViewport::Source);
  type.Field("Viewport", &Image3DReprojectorViewport::Viewport);
}
