#pragma once

// What the frame loop and the drawing ask of the interface.
namespace engine {

class Camera;

// Fits the canvases to their screen or camera. The calls below do that by themselves.
void PlaceCanvases();

// Sends what fingers did since the last frame to whoever is under them. Called after input was read.
void SendPointerEvents();

// Draws the canvases of a camera and the labels standing in its world; without one, those that lie over everything.
void DrawInterface(Camera* camera);

}  // namespace engine
