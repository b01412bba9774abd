#pragma once

// The kinds of steps are reached by their names alone, so they have no headers.
void RegisterInstantSteps();
void RegisterWaitingSteps();
void RegisterTravelSteps();
void RegisterFairySteps();
void RegisterWatchingSteps();
void RegisterSpotlightSteps();
