#pragma once

#include <string>
#include <typeinfo>

// The name of a class as scripts, logs and the tree of objects show it: "RogueLib.Special",
// "DialogManager+Singleton". A registered class has the name that it is registered under; for the
// others every enclosing scope counts as a namespace.
std::string FullTypeName(const std::type_info& type);

// Without namespace and enclosing class.
std::string SimpleTypeName(const std::type_info& type);
