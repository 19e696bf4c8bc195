#include "rooms/BasePlayer.h"
namespace veloria {}
