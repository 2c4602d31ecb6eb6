#pragma once

namespace engine {

// The frame's part in pictures: who is seen, and, when somebody watches, the picture itself.
void DrawFrame();

// Asks for each renderer whether any camera sees it, and tells the objects where that has changed.
void UpdateVisibility();

}  // namespace engine
