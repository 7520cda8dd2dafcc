// The shaders of the draw list. Switches: TEXTURES (1 to 4), TEXT (some textures hold distances), RICH (looks, clips,
// masks).
#pragma once

namespace Shaders {
// Positions arrive in clip space already and pass through unchanged. `kind` is flat, so a triangle
// takes it from a single vertex, and its corners should agree on it. Each of the two clip matrices
// maps its area to -1 to 1 on both axes; the results are interpolated for the fragment shader.
inline constexpr const char* Vertex = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 textureAt;
layout(location = 2) in vec4 vertexColor;
layout(location = 3) in vec4 vertexKind;
out vec2 uv;
out vec4 color;
flat out vec4 kind;
#ifdef RICH
uniform mat3 clips[2];
out vec4 inClips;
#endif
void main() {
    uv = textureAt;
    color = vertexColor;
    kind = vertexKind;
#ifdef RICH
    inClips = vec4((clips[0] * vec3(position, 1.0)).xy, (clips[1] * vec3(position, 1.0)).xy);
#endif
    gl_Position = vec4(position, 0.0, 1.0);
})";

// `kind.x` is the texture's slot as a byte: 2 passes the tests at 0.5 and 1.5 and picks texture2.
// `kind.y` is the distance at a letter's edge, 0 for plain pictures, and `kind.z` a softer fade.
// Colours are premultiplied, hence the cover times alpha, and a glow of 1 leaves light without
// alpha. Clips fade at the border: with a slope of 10, a place at 0.95 gets 0.5 and one at 1 or
// beyond gets 0. With TEXT, DISTANCE_PAGE and DISTANCE_RANGE must be defined ahead of this text.
inline constexpr const char* Fragment = R"(
uniform sampler2D texture0, texture1, texture2, texture3;
in vec2 uv;
in vec4 color;
flat in vec4 kind;
out vec4 result;
#ifdef RICH
uniform vec4 clipSlopes;
uniform sampler2D mask;
uniform int maskMode;
uniform float grey, glow;
uniform vec4 cover, tint;
in vec4 inClips;
#endif

// Pictures without colours are a little warmer than grey, or they would look dead among the others.
#define LILAC vec3(0.97, 0.91, 1.09)

// Between two sizes of a shrunk picture the larger one comes closer to how it was painted.
#define SHARPER -0.5

vec4 Sample() {
    vec4 texel = texture(texture0, uv, SHARPER);
#if TEXTURES > 1
    float slot = kind.x * 255.0;
    texel = slot > 0.5 ? texture(texture1, uv, SHARPER) : texel;
#endif
#if TEXTURES > 2
    texel = slot > 1.5 ? texture(texture2, uv, SHARPER) : texel;
#endif
#if TEXTURES > 3
    texel = slot > 2.5 ? texture(texture3, uv, SHARPER) : texel;
#endif
    return texel;
}

void main() {
    vec4 texel = Sample();
#ifdef TEXT
    // How much the distance changes over one pixel: half of it to either side makes a crisp edge.
    float pixel = (length(dFdx(uv)) + length(dFdy(uv))) * DISTANCE_PAGE * 0.5 / DISTANCE_RANGE;
    float fade = max(pixel * 0.5, kind.z);
    float covered = clamp((texel.a - kind.y) / (2.0 * fade) + 0.5, 0.0, 1.0);
    covered = kind.z > 0.0 ? covered * covered * (3.0 - 2.0 * covered) : covered;
    texel = kind.y > 0.0 ? vec4(covered) : texel;
#endif
    result = texel * color;
#ifdef RICH
    result.rgb = mix(result.rgb, dot(result.rgb, vec3(0.299, 0.587, 0.114)) * LILAC, grey);
    result.rgb = mix(result.rgb, cover.rgb * result.a, cover.a);
    result *= tint;
    result.a *= 1.0 - glow;
    vec4 inside = clamp((1.0 - abs(inClips)) * clipSlopes, 0.0, 1.0);
    result *= inside.x * inside.y * inside.z * inside.w;
    if (maskMode != 0) {
        float shown = texelFetch(mask, ivec2(gl_FragCoord.xy), 0).a;
        result *= maskMode == 1 ? shown : 1.0 - shown;
    }
#endif
})";

// Draws a picture with a line round all that has enough alpha.
inline constexpr const char* Outline = R"(
uniform sampler2D picture;
uniform vec4 line;
uniform float threshold;
uniform vec2 width; // Texture coordinates.
in vec2 uv;
out vec4 result;

float Solid(vec2 at) { return smoothstep(threshold, min(threshold + 0.3, 1.0), texture(picture, at).a); }

void main() {
    float reached = 0.0;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 0.3926991;
        vec2 direction = vec2(cos(angle), sin(angle)) * width;
        reached = max(reached, max(Solid(uv + direction), Solid(uv + direction * 0.5)));
    }
    vec4 inner = texture(picture, uv);
    result = inner + line * reached * (1.0 - inner.a);
})";
}
