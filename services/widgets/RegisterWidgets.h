#pragma once

void RegisterWidgets();
