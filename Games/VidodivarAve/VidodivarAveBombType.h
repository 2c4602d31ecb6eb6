#pragma once

// In the order of evolution.
enum class VidodivarAveBombType { Grenade, Dynamite, C4, Atomic, Futuristic };
