/*
 * Declares the one call that registers the device classes.
 */
#pragma once

void RegisterDevice();
