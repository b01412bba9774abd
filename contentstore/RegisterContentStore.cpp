#include "contentstore/RegisterContentStore.h"

void RegisterContentStore() {}
