#include "engine/describe.h"
