/*
 * Converts between world and screen, and picks the camera for a layer or for the widgets. GetView
 * builds the mapping to pixels from the camera's placement and VisibleHeight; ToScreen applies it,
 * and ToWorld solves it backwards. Pixels count down from the top, while the screen positions
 * taken and given here count up from the bottom.
 */
#include "engine/screen/Camera.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/screen/ScreenRoot.h"

namespace engine {

namespace {

Vector2 ScreenSize() {
  return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

}  // namespace

// The camera's own height comes first, then the design height of its root. With neither, one unit
// is one pixel.
float Camera::VisibleHeight() const {
  if (visibleHeight > 0) return visibleHeight;
  Canvas::Cameras();  // makes sure that `root_` is right, unless the camera is off
  const auto* root = root_ ? root_.Get() : Owner().GetInParents<ScreenRoot>();
  return root ? root->DesignHeight() : static_cast<float>(Screen::Height());
}

View Camera::GetView() const {
  // A turned camera sees the world turned the other way.
  Placement around = Owner().WorldPlacement();
  // Dividing by the lengths takes out the scale of the camera's object, so only its turn counts. A
  // length of 0 gives a zero column instead of a division by zero.
  const float lengthX = around.columnX.Length(), lengthY = around.columnY.Length();
  const Vector3 right = around.columnX * (lengthX > 0 ? 1 / lengthX : 0);
  const Vector3 up = around.columnY * (lengthY > 0 ? 1 / lengthY : 0);
  // Pixels per unit: a screen 720 high that shows 360 units gives 2. On 1280 x 720, an unturned
  // camera at (100, 0) then has its origin at (440, 360), and the point (100, 0) lands in the
  // middle, at (640, 360).
  const float scale = ScreenSize().y / VisibleHeight();
  View view;
  view.columnX = Vector2{right.x, -up.x} * scale;
  view.columnY = Vector2{right.y, -up.y} * scale;
  const Vector2 middle = ScreenSize() * 0.5f;
  view.origin = middle - view.columnX * around.origin.x - view.columnY * around.origin.y;
  return view;
}

Vector2 Camera::ToScreen(Vector3 world) const {
  const Vector2 pixel = GetView().ToPixel({world.x, world.y});
  return {pixel.x, ScreenSize().y - pixel.y};
}

Vector3 Camera::ToWorld(Vector2 screen) const {
  const View view = GetView();
  const Vector2 p = Vector2{screen.x, ScreenSize().y - screen.y} - view.origin;
  const float area = view.columnX.x * view.columnY.y - view.columnX.y * view.columnY.x;
  // Columns that span no area can't be solved for a point, so the camera's own position stands in.
  if (area == 0) return Owner().WorldPosition();
  return {(p.x * view.columnY.y - p.y * view.columnY.x) / area,
          (p.y * view.columnX.x - p.x * view.columnX.y) / area, 0};
}

Vector3 Camera::FromViewport(Vector2 part) const {
  return ToWorld({part.x * ScreenSize().x, part.y * ScreenSize().y});
}

Camera* Camera::ForWidgets() {
  const std::vector<Camera*>& cameras = Canvas::Cameras();
  const auto found = std::ranges::find_if(cameras, &Camera::isForWidgets);
  return found == cameras.end() ? nullptr : *found;
}

Camera* Camera::OfLayer(int layer) {
  const std::vector<Camera*>& cameras = Canvas::Cameras();
  // Searched from the back: where several cameras see the layer, the last in the list wins.
  const auto found = std::find_if(cameras.rbegin(), cameras.rend(),
                                  [=](const Camera* camera) { return camera->Sees(layer); });
  return found == cameras.rend() ? nullptr : *found;
}

void Camera::Register() {
  Registry::Class<Camera, Component>("Camera")
      .ForScripts()
      .Fields<&Camera::layers, &Camera::depth, &Camera::visibleHeight, &Camera::isForWidgets>()
      .Operations<&Camera::ToScreen, &Camera::ToWorld>();
}

}  // namespace engine
