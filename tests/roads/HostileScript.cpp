/*
 * Tries every member that scripts can reach with bad values and reports those that kill the
 * process. Specimens gathers one live thing per class in the parent; for each class a child is
 * forked, which inherits these things and lets Attack go through fields, operations and
 * constructors in turn. Progress lies in memory shared by both, so the parent knows what a dead
 * child was doing and starts the next one behind it. The last two functions reuse the same
 * gathering for scripts that only look at things.
 */
#include "tests/roads/HostileScript.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include <sys/mman.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/LogOutput.h"

using engine::ClassInfo;
using engine::Reference;
using engine::TypeKind;
using engine::Value;

namespace {

constexpr int kSecondsForACall = 5;  // of the processor

// Makes an ordinary exception count as an empty result, so only what ends the process or hangs is
// reported.
template <class Action>
Value Tried(Action action) {
  try {
    return action();
  } catch (const std::exception&) {
    return {};
  }
}

// One thing of each class: from the scene, from what those and the static properties lead to, or
// new.
class Specimens {
 public:
  // The order sets the preference: things_ keeps the first thing found for a class, so those of
  // the scene come before those behind static properties, and new ones only fill the gaps.
  Specimens() {
    for (engine::SceneObject* root : engine::Scenes::Roots()) {
      root->Visit([this](engine::SceneObject& object) {
        Note(&object);
        for (engine::Component* component : object.Components()) Note(component);
        return true;
      });
    }
    for (const ClassInfo* info : engine::Registry::All()) {
      // An empty reference has no object behind it, so Follow reads just the static fields.
      if (info->forScripts) Follow({}, *info);
    }
    for (const ClassInfo* info : engine::Registry::All()) {
      for (const engine::Operation& constructor : info->constructors) {
        if (constructor.parameters.empty())
          Note(Tried([&] { return constructor.call(nullptr, {}); }));
      }
    }
  }

  std::vector<Value> All() const {
    std::vector<Value> all;
    for (const auto& [info, thing] : things_) all.push_back(thing);
    return all;
  }

  // A list or map class that nothing led to gets an empty container, and the reference carries the
  // shared pointer that owns it. Other classes without a specimen give an empty value.
  Value Of(const ClassInfo& info) const {
    if (const auto found = things_.find(&info); found != things_.end()) return found->second;
    if (!info.create || !(info.list || info.map)) return {};
    const std::shared_ptr<void> empty = info.create();
    return Reference{&info, empty.get(), empty, {}, false};
  }

 private:
  // Records a thing under its class and every base class. A class already taken is neither
  // replaced nor followed again, which also ends the recursion when things refer to each other in
  // a circle.
  void Note(const Value& value) {
    const Reference* thing = value.AsReference();
    if (!thing || !thing->IsAlive()) return;
    // The first entry stands for the whole container; it is noted before the container itself.
    if (const auto* list = thing->type->list; list && list->size(thing->pointer) > 0) {
      Note(list->get(thing->pointer, 0, *thing));
    } else if (const auto* map = thing->type->map; map && map->size(thing->pointer) > 0) {
      Note(map->get(thing->pointer, map->key(thing->pointer, 0), *thing));
    }
    for (const ClassInfo* info = thing->type; info; info = info->base) {
      if (things_.try_emplace(info, value).second && info->forScripts) Follow(*thing, *info);
    }
  }

  void Follow(const Reference& thing, const ClassInfo& info) {
    for (const engine::Field& field : info.fields) {
      if (field.isStatic || thing.pointer)
        Note(Tried([&] { return ClassInfo::Read(thing, field); }));
    }
  }

  std::map<const ClassInfo*, Value> things_;
};

// The attempt on one class, made inside the child. If there is no specimen, self_ stays empty and
// the members are tried without an object.
class Attack {
 public:
  // What the process that tries tells the one that watches.
  struct Progress {
    // Only plain data works here: a std::string would keep its text on the child's own heap, where
    // the parent cannot read it.
    size_t member = 0;
    char doing[200] = {};
  };

  Attack(const Specimens& specimens, const ClassInfo& info, Progress& progress)
      : specimens_(specimens), info_(info), progress_(progress) {
    if (const Value thing = specimens.Of(info); thing.AsReference()) self_ = *thing.AsReference();
  }

  void GoOn() {
    const size_t fields = info_.fields.size(), operations = info_.operations.size();
    // The counter refers to shared memory and so outlives the child. It runs through fields,
    // operations and constructors as one sequence: with 3 fields, 2 operations and 1 constructor,
    // 4 is operations[1] and 5 is constructors[0]. A new child resumes at whatever value it finds.
    for (size_t& i = progress_.member; i < fields + operations + info_.constructors.size(); ++i) {
      if (i < fields) {
        Write(info_.fields[i]);
      } else {
        Call(i < fields + operations ? info_.operations[i - fields]
                                     : info_.constructors[i - fields - operations]);
      }
    }
  }

 private:
  static const std::vector<std::pair<const char*, Value>>& Nasty() {
    static const std::vector<std::pair<const char*, Value>> values = {{"nil", {}},
                                                                      {"0", 0},
                                                                      {"-1", -1},
                                                                      {"64", 64},
                                                                      {"2^31-1", INT32_MAX},
                                                                      {"-2^31", INT32_MIN},
                                                                      {"2^63-1", INT64_MAX},
                                                                      {"1e30", 1e30},
                                                                      {"nan", std::nan("")},
                                                                      {"''", ""},
                                                                      {"'{'", "{"},
                                                                      {"true", true}};
    return values;
  }

  // An argument that should be accepted, so that a call gets past its other parameters to the one
  // under trial. Numbers and enumerations get 1; a class without a specimen gets nil.
  Value Harmless(const engine::TypeInfo& type) const {
    if (type.kind == TypeKind::Truth) return false;
    if (type.kind == TypeKind::Text) return "a";
    if (type.kind == TypeKind::Function) return engine::Function([](auto) { return Value(); });
    return type.classInfo && type.kind != TypeKind::Enumeration ? specimens_.Of(type.classInfo())
                                                                : Value(1);
  }

  template <class Action>
  Value Try(const std::string& what, Action action) {
    // The note must be written before the action, as nothing can be written after a crash. Longer
    // names are cut to fit.
    std::snprintf(progress_.doing, sizeof progress_.doing, "%s.%s", info_.name.c_str(),
                  what.c_str());
    const itimerval limit{{}, {kSecondsForACall, 0}};
    // Each attempt sets the limit anew. The timer counts processor time, so a busy machine does
    // not use it up, and its signal SIGPROF ends the process by default.
    setitimer(ITIMER_PROF, &limit, nullptr);
    return Tried(action);
  }

  void Write(const engine::Field& field) {
    const auto write = [&](const std::string& shown, const Value& value) {
      Try(field.name + " = " + shown,
          [&] { return ClassInfo::Write(self_, field, value), Value(); });
    };
    // Read first and written back last, so that later members meet the old value again where the
    // field accepts it. If reading fails, this is nil.
    const Value old = Try(field.name, [&] { return ClassInfo::Read(self_, field); });
    for (const auto& [shown, value] : Nasty()) write(shown, value);
    write("itself", old);
  }

  void Call(const engine::Operation& operation) {
    const auto call = [&](const std::string& shown, size_t place, const Value& value) {
      std::vector<Value> arguments;
      for (const engine::TypeInfo* type : operation.parameters)
        arguments.push_back(arguments.size() == place ? value : Harmless(*type));
      Try(operation.name + "(" + shown + ")", [&] {
        return ClassInfo::Call(self_, {&operation, 1}, arguments);
      });
    };
    // This place lies behind the last parameter, so all arguments are harmless. With 2 parameters
    // an operation is called 1 + 2 * 12 = 25 times.
    call("", operation.parameters.size(), {});
    for (size_t i = 0; i < operation.parameters.size(); ++i) {
      for (const auto& [shown, value] : Nasty())
        call("#" + std::to_string(i + 1) + " " + shown, i, value);
    }
  }

  const Specimens& specimens_;
  const ClassInfo& info_;
  Progress& progress_;
  Reference self_;
};

}  // namespace

std::vector<std::string> PlayHostileScript() {
  // Gathered once, before any fork: each child works on its own copy, and damage it does is gone
  // with it.
  const Specimens specimens;
  void* shared = mmap(nullptr, sizeof(Attack::Progress), PROT_READ | PROT_WRITE,
                      MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  std::vector<std::string> crashes;
  for (const ClassInfo* info : engine::Registry::All()) {
    if (!info->forScripts || !info->entries.empty()) continue;
    // The progress starts afresh for each class. After a crash at member 4 the increment makes the
    // next child begin with member 5; the bad values left for member 4 are skipped.
    for (auto& progress = *new (shared) Attack::Progress;; ++progress.member) {
      const pid_t child = fork();
      if (child == 0) {
        // Sets the threshold one above Exception, since the attempts provoke errors by the score.
        engine::PrintLogFrom(engine::LogKind(int(engine::LogKind::Exception) + 1));
        Attack(specimens, *info, progress).GoOn();
        // Leaves without running the exit handlers and static destructors inherited from the
        // parent.
        _exit(0);
      }
      int status = 0;
      if (child < 0 || waitpid(child, &status, 0) != child)
        throw engine::Error("there is no process to try in");
      if (status == 0) break;
      // SIGPROF means that the time limit struck. Any other signal or a nonzero exit status is
      // told as a crash.
      const bool isEndless = WIFSIGNALED(status) && WTERMSIG(status) == SIGPROF;
      crashes.push_back(progress.doing + std::string(isEndless ? " does not end" : " crashes"));
    }
  }
  munmap(shared, sizeof(Attack::Progress));
  return crashes;
}

// The values outlive the Specimens object that collected them.
std::vector<Value> ThingsForScripts() { return Specimens().All(); }

std::vector<std::string> HarmlessMembers(const Value& thing) {
  std::vector<std::string> names;
  const Reference* reference = thing.AsReference();
  // Goes up through the base classes; one that is closed to scripts is passed over, but those
  // above it still count. A value that is no reference yields an empty list.
  for (const ClassInfo* info = reference ? reference->type : nullptr; info; info = info->base) {
    if (!info->forScripts) continue;
    for (const engine::Field& field : info->fields) names.push_back(field.name);
    for (const engine::Operation& operation : info->operations) {
      const bool isQuestion =
          operation.name.starts_with("Find") || operation.name.starts_with("Get");
      if (isQuestion && operation.parameters.empty()) names.push_back(operation.name);
    }
  }
  return names;
}
