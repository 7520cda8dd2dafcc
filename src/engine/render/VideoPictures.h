// The pictures of the videos that play in front of a camera's view.
#pragma once

class Camera;
class DrawList;

namespace VideoPictures {
void Add(DrawList& list, const Camera& camera);
}
