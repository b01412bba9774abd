#include "webapi/NetworkingDialog.h"

#include "engine/motion/Tween.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Camera.h"

NetworkingDialog& NetworkingDialog::Instance() {
  if (instance_) return *instance_;
  const engine::Camera* camera = engine::Camera::ForWidgets();
  engine::SceneObject* object =
      engine::Resources::Create("Home/NetworkingDialog", camera ? &camera->Owner() : nullptr);
  instance_ = object ? object->Get<NetworkingDialog>() : nullptr;
  if (!instance_) throw engine::Error("There is no template of the connecting sign");
  object->SetLocalScale({1, 1, 1});
  object->SetActive(false);
  return *instance_;
}

void NetworkingDialog::Open() {
  Owner().SetActive(true);
  if (auto* tween = Owner().Get<engine::Tween>()) tween->Restart();
}

void NetworkingDialog::Close() {
  instance_ = nullptr;
  Owner().SetActive(false);
  Owner().Destroy();
}

void NetworkingDialog::CloseAny() {
  if (instance_) instance_->Close();
}

void NetworkingDialog::Register() {
  engine::Registry::Class<NetworkingDialog, engine::Component>("NetworkingDialog")
      .ForScripts()
      .Property<&Instance>("Instance")
      .Operation<&NetworkingDialog::Open>("Open")
      .Operation<&NetworkingDialog::Close>("Close");
}
