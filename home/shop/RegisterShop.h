#pragma once

void RegisterShop();
