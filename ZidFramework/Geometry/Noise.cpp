#include "ZidFramework/Geometry/Noise.h"

using namespace engine;

// Each number from 0 to 255 once, in the order that the noise is known for.
const std::array<int, Noise::RandomSize> Noise::Source{
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180};

void Noise::Randomize(int seed) {
  const unsigned bits = static_cast<unsigned>(seed);
  const int mixed = (bits ^ bits >> 8 ^ bits >> 16 ^ bits >> 24) & 255;
  for (int i = 0; i < 2 * RandomSize; ++i) _random[i] = Source[i % RandomSize] ^ mixed;
}

float Noise::Evaluate(const Vector3& point) const {
  constexpr int kGradients[12][3] = {{1, 1, 0},  {-1, 1, 0},  {1, -1, 0}, {-1, -1, 0}, {1, 0, 1},  {-1, 0, 1},
                                     {1, 0, -1}, {-1, 0, -1}, {0, 1, 1},  {0, -1, 1},  {0, 1, -1}, {0, -1, -1}};
  constexpr double kUnskew = 1 / 6.0;

  // Space is cut into cubes, skewed so that each falls into six equal tetrahedra; this is the cube, and the way from
  // its first corner to the point.
  const double x = point.x, y = point.y, z = point.z;
  const double skew = (x + y + z) / 3;
  const double i = std::floor(x + skew), j = std::floor(y + skew), k = std::floor(z + skew);
  const double back = (i + j + k) * kUnskew;
  const double x0 = x - (i - back), y0 = y - (j - back), z0 = z - (k - back);

  // The tetrahedron's corners are reached by a step along the longest of the three ways, then the next, then the last.
  const int xRank = (x0 >= y0) + (x0 >= z0), yRank = (x0 < y0) + (y0 >= z0), zRank = (x0 < z0) + (y0 < z0);
  const int xCell = static_cast<int>(i) & 255, yCell = static_cast<int>(j) & 255, zCell = static_cast<int>(k) & 255;
  double sum = 0;
  for (int corner = 0; corner < 4; ++corner) {
    const int xStep = xRank >= 3 - corner, yStep = yRank >= 3 - corner, zStep = zRank >= 3 - corner;
    const double dx = x0 - xStep + corner * kUnskew, dy = y0 - yStep + corner * kUnskew,
                 dz = z0 - zStep + corner * kUnskew;
    const double reach = 0.6 - dx * dx - dy * dy - dz * dz;
    if (reach <= 0) continue;
    const int* gradient = kGradients[_random[xCell + xStep + _random[yCell + yStep + _random[zCell + zStep]]] % 12];
    sum += reach * reach * reach * reach * (gradient[0] * dx + gradient[1] * dy + gradient[2] * dz);
  }
  return static_cast<float>(sum) * 32;
}
