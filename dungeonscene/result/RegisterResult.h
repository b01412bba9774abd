/*
 * Gives callers one function that registers the result scene's classes.
 */
#pragma once

void RegisterResult();
