#pragma once

// What scripts find under the name "ScriptMachine": the host itself, and functions that are only
// for them: settings, JSON, tables, objects of the scene. Later libraries add their own, see
// ScriptMachine::Services.
void RegisterScriptServices();
