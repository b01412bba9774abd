#pragma once

// A bundle is one file with several resources, as the content store delivers them. All of them are
// loaded together. What they refer to by name is another one of the bundle, or else a resource that
// came with the program.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resource/Resources.h"
#include "engine/system/Files.h"

namespace engine {

class Bundle {
 public:
  struct Asset {
    std::string name;  // without its ending
    Value value;
  };

  // In a later frame. The stream fails when the file is missing or damaged.
  static Stream<std::shared_ptr<Bundle>> Load(Path file);

  ~Bundle() { Unload(); }
  const std::vector<Asset>& Assets() const { return assets_; }  // in their order in the file

  // The first with that name and exactly that type; a base class does not match.
  Value Find(std::string_view name, const ClassInfo& type) const;
  template <class T>
  Resources::Held<T> Find(std::string_view name) const {
    return Find(name, ClassOf<std::remove_const_t<T>>()).template To<Resources::Held<T>>();
  }

  void Unload();  // destroys the templates among the assets; copies of them stay

 private:
  std::vector<Asset> assets_;
};

}  // namespace engine
