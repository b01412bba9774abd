/*
 * Declares the one call that registers the classes for presents.
 */
#pragma once

void RegisterPresents();
