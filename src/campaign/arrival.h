// How something comes to the party: it is simply there, or it is seen on its way to its place.
#pragma once

enum class Arrival : int { Quiet, Seen };
