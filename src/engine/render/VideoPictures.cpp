/*
 * Draws each prepared video aimed at the given camera as two centred quads: one of the view's size
 * in the bar colour, then the picture scaled to the view. One texture per player is kept between
 * calls and updated only when the player's picture number has changed.
 */
#include "engine/render/VideoPictures.h"
#include "engine/device/VideoPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/SortingLayer.h"
#include "engine/render/Texture.h"
#include <climits>

namespace {
struct Shown {
    Ref<VideoPlayer> player;
    Texture texture{Image(1, 1)};
    int pictureNumber = -1;
};

const Texture& TextureOf(const VideoPlayer& player) {
    static auto& shown = *new std::map<int, Shown>; // Keyed by the player's id.
    // Entries leave the map only here, once their player is gone. Map nodes don't move, so a
    // texture pointer already given to the draw list survives the insertion of another player.
    std::erase_if(shown, [](const auto& entry) { return entry.second.player == nullptr; });
    Shown& own = shown[player.Id()];
    own.player = &player;
    if (std::exchange(own.pictureNumber, player.PictureNumber()) != player.PictureNumber())
        own.texture.Update(player.Picture());
    return own.texture;
}

std::array<Vertex, 4> Fill(Vector2 size, uint32_t color) {
    const float x = size.x / 2, y = size.y / 2;
    return {Vertex{{-x, -y}, {0, 1}, color}, Vertex{{x, -y}, {1, 1}, color}, Vertex{{x, y}, {1, 0}, color},
            Vertex{{-x, y}, {0, 0}, color}};
}
}

void VideoPictures::Add(DrawList& list, const Camera& camera) {
    const Matrix place = Matrix::From(camera.GetObject()->Position(), camera.GetObject()->Rotation(), Vector3::One);
    const Vector2 view = camera.ViewSize();
    DrawOrder order{.layer = int(SortingLayer::Top), .order = INT_MAX};
    for (Component* found : FindComponents(VideoPlayer::StaticType())) {
        const auto& player = static_cast<const VideoPlayer&>(*found);
        if (player.targetCamera != &camera || !player.IsPrepared()) continue;
        const Texture& picture = TextureOf(player);
        const float across = view.x / float(picture.Width()), up = view.y / float(picture.Height());
        // A picture of 1280×960 in a view of 1600×900 gives 1.25 across and 0.9375 up. Outside
        // takes 1.25, so 150 stick out above and below; otherwise 0.9375 leaves bars of 200 left
        // and right.
        const float scale = player.fit == VideoFit::Outside ? std::max(across, up) : std::min(across, up);
        // Both quads share layer and order, so the queue alone tells the bars from the picture in
        // front of them.
        order.queue = 0;
        list.AddQuads(order, {}, place, Fill(view, Vertex::Premultiplied(player.barColor)));
        order.queue = 1;
        list.AddQuads(order, {.texture = &picture}, place,
                      Fill(Vector2{float(picture.Width()), float(picture.Height())} * scale, 0xffffffff));
    }
}
