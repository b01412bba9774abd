/*
 * Declares the one call that registers the classes for quests.
 */
#pragma once

void RegisterQuests();
