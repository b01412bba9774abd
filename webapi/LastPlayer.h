#pragma once

// Another account is played here from now on. Forgets all settings and marks that are stored on
// this device, but for the language.
void ForgetLastPlayer();
