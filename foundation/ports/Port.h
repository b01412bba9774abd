#pragma once

// How a library reaches a later one. The earlier library owns an interface that says just what it
// asks, and whose every call has a silent answer:
//
//   class Screen {
//    public:
//     virtual ~Screen() = default;
//     virtual void Flash() {}
//   };
//
//   Port<Screen>::Get().Flash();
//
// Whoever implements it keeps a Port, and is asked from Open until Close or the end of that Port:
//
//   void Hud::OnAwake() { port_.Open(*this); }
//   void Hud::OnDestroy() { port_.Close(); }
//
// Of several that are open, the one opened last is asked. Ports are opened and closed on the main
// thread only.

#include <utility>

template <class T>
class Port {
 public:
  static T& Get() {
    if (last_) return *last_->implementation_;
    static T silent;
    return silent;
  }

  // For callers to whom it matters whether anybody is there.
  static T* Find() { return last_ ? last_->implementation_ : nullptr; }

  // Opens an Implementation that stays for as long as the program runs.
  template <class Implementation>
  static void OpenForGood() {
    static auto* const implementation = new Implementation;
    static auto* const port = new Port;
    port->Open(*implementation);
  }

  Port() = default;
  explicit Port(T& implementation) { Open(implementation); }
  Port(const Port&) = delete;
  Port& operator=(const Port&) = delete;
  ~Port() { Close(); }

  void Open(T& implementation) {
    Close();
    implementation_ = &implementation;
    before_ = std::exchange(last_, this);
  }

  void Close() {
    if (!std::exchange(implementation_, nullptr)) return;
    Port** link = &last_;
    while (*link != this) link = &(*link)->before_;
    *link = before_;
  }

 private:
  static inline Port* last_ = nullptr;

  T* implementation_ = nullptr;
  Port* before_ = nullptr;
};
