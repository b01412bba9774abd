/*
 * Keeps the RunPort in use, without owning it; SetInstance(nullptr) brings back the silent one.
 */
#include "dungeon/core/run/RunPort.h"

namespace RogueLib {
namespace {

RunPort silent;
RunPort* current = &silent;

}  // namespace

RunPort& RunPort::Instance() { return *current; }

void RunPort::SetInstance(RunPort* port) { current = port ? port : &silent; }

}  // namespace RogueLib
