/*
 * Declares the call that registers the fairy's components and script operations.
 */
#pragma once

void RegisterFairy();
