#pragma once

// Whether this is a developer's build. Only such a build writes developer logs and plain copies of
// encrypted files.
#ifdef NDEBUG
inline constexpr bool kDebugBuild = false;
#else
inline constexpr bool kDebugBuild = true;
#endif
