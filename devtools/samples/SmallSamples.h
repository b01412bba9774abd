#pragma once

// Components of a few lines, which only the layouts of the test scenes know.
void RegisterSmallSamples();
