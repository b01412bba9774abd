#pragma once

#include <string>

#include "engine/object/SceneObject.h"

// What the two dialogs share in which the player enters a code.
class CodeDialog : public engine::Component {
 public:
  std::string inputCode;  // stands in the prompt at first

  void startDialog();
  virtual void endDialog();
  virtual void OnOk() = 0;

  static void Register();

 protected:
  // `subject` is the code of the title, and with "_INPUT" that of the message.
  void Prompt(const std::string& subject);
  virtual void Send(const std::string& code) = 0;
  void Refuse(const std::string& subject, const std::string& result);
};

// Codes of promotions. The setting "SerialCodeSetting" may hide the prompt, or name a link instead.
class SerialDialogManager : public CodeDialog {
 public:
  void OnOk() override;
  void registerSerialCode(const std::string& code);

 private:
  void Send(const std::string& code) override { registerSerialCode(code); }
};

// The code of the friend who has invited the player.
class InviteDialogManager : public CodeDialog {
 public:
  void endDialog() override;
  void OnOk() override;
  void registerInviteId(const std::string& code);

 private:
  void Send(const std::string& code) override { registerInviteId(code); }
};

// Makes the label of its object show the code with which the player invites others.
class MyInviteCodeLabel : public engine::Component {
 public:
  void OnEnable() override;
};
