/*
 * Manages a single shared dialog: Instance() makes it on demand, and Close() destroys it, so the
 * next use builds a new one.
 */
#include "webapi/NetworkingDialog.h"

#include "engine/motion/Tween.h"
#include "engine/object/Registry.h"
#include "services/screens/Overlay.h"

NetworkingDialog& NetworkingDialog::Instance() {
  if (!instance_) instance_ = &CreateOverlay<NetworkingDialog>("Home/NetworkingDialog");
  return *instance_;
}

void NetworkingDialog::Open() {
  Owner().SetActive(true);
  if (auto* tween = Owner().Get<engine::Tween>()) tween->Restart();
}

void NetworkingDialog::Close() {
  // Let go of first, so that code run by the switching off already finds no instance.
  instance_ = nullptr;
  Owner().SetActive(false);
  Owner().Destroy();
}

void NetworkingDialog::CloseAny() {
  if (instance_) instance_->Close();
}

// Held just while the dialog is enabled; OnDisable ends it.
void NetworkingDialog::OnEnable() { answer_.emplace(); }
void NetworkingDialog::OnDisable() { answer_.reset(); }

void NetworkingDialog::Register() {
  engine::Registry::Class<NetworkingDialog, engine::Component>("NetworkingDialog")
      .Property<&Instance>("Instance")
      .Operations<&NetworkingDialog::Open, &NetworkingDialog::Close>();
}
