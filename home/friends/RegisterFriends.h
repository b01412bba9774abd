/*
 * Declares one free function that takes no arguments and returns nothing.
 */
#pragma once

void RegisterFriends();
