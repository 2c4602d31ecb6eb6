#pragma once

#include <string>

#include "Engine/Rendering/Texture.h"

namespace engine {

class Camera;

// Draws the frame as it stands, as large as the screen, into a .png file; false, with a line in the log, if that can't
// be done. Needs no window.
bool WritePicture(const std::string& path);
Ref<Texture> TakePicture();  // the same in memory; none if nothing can be drawn here
int CountDrawCalls();        // that the last picture took

// The program has a window whose OpenGL context is current: from now on every frame is drawn there. The caller shows it
// after World::Frame. Off again before the window closes.
void DrawInWindow(bool isOn);
void PlaceInWindow(int left, int bottom);  // the screen's corner, in pixels; around it the window is black
bool IsDrawing();  // whether this frame becomes visible: within it, and while drawing in a window

// Draws what lies over a camera's picture; over the whole screen last, with no camera. The interface sets it.
inline void (*DrawInterfaceHook)(Camera* camera) = nullptr;

}  // namespace engine
