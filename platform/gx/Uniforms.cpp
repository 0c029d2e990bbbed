/*
 * Turns the graphics state into the rows of numbers that the shaders read as uniforms. A list of
 * slots says which values a shader uses and at which row each begins; the fill functions walk the
 * list and write just those. Vertex values are floats with the scale of fixed-point vertices
 * worked into the matrices, while fragment values are integers. Lights are packed separately, in
 * the order that the ranges in the Lights slot count on.
 */
#include "platform/gx/Uniforms.h"

#include <bit>
#include <cmath>

#include "platform/gx/Texture.h"

namespace gx {
namespace {

Row operator*(const Row& row, float s) { return {row.x * s, row.y * s, row.z * s, row.w * s}; }
Row operator+(const Row& a, const Row& b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }

Row matrixRow(const Mtx& matrix, int row) {
    const float* m = matrix.m[row];
    return {m[0], m[1], m[2], m[3]};
}

// The fourth number is an offset that is added to the scaled coordinates, so it keeps its size.
Row scaled(const Row& row, float s) { return {row.x * s, row.y * s, row.z * s, row.w}; }
Row toRow(GXColor c) { return Row{float(c.r), float(c.g), float(c.b), float(c.a)} * (1 / 255.f); }
IntegerRow toIntegers(GXColor c) { return {c.r, c.g, c.b, c.a}; }

IntegerRow toBits(const float (&row)[3]) {
    // The bits are kept as they are, without rounding: 1.0 travels as the integer 1065353216.
    return {std::bit_cast<int32_t>(row[0]), std::bit_cast<int32_t>(row[1]), std::bit_cast<int32_t>(row[2])};
}

// Columns; y turned round because the picture's top is row 0.
void fillClip(const State& state, const DrawFrame& frame, Row* columns) {
    const GXProjection& p = state.projection;
    const Row x = matrixRow(state.position, 0), y = matrixRow(state.position, 1), z = matrixRow(state.position, 2);
    const Row one{0, 0, 0, 1};
    const bool perspective = p.type == GX_PERSPECTIVE;
    // In perspective, w is the distance in front of the eye, as the eye looks along negative z. An
    // orthographic w stays 1.
    const Row w = perspective ? z * -1 : one;
    // The off-centre terms p2 and p4 must survive the division by w in perspective, so there they
    // are multiplied by z; otherwise they are plain offsets.
    const Row& shift = perspective ? z : one;
    Row clip[] = {x * p.p1 + shift * p.p2, (y * p.p3 + shift * p.p4) * -1, z * p.p5 + one * p.p6, w};
    if (frame.centred) {
        // The division by w leaves a shift of 1 / width. The picture is 2 wide in those units, so
        // that is half a pixel.
        clip[0] = clip[0] + w * (1.f / float(state.viewport.width));
        clip[1] = clip[1] + w * (1.f / float(state.viewport.height));
    }
    // With a scale of 1/256, a stored 512 counts as 2.
    for (Row& row : clip) row = scaled(row, frame.positionScale);
    // Turned into columns because the shader multiplies the first three by x, y and z and adds the
    // fourth.
    columns[0] = {clip[0].x, clip[1].x, clip[2].x, clip[3].x};
    columns[1] = {clip[0].y, clip[1].y, clip[2].y, clip[3].y};
    columns[2] = {clip[0].z, clip[1].z, clip[2].z, clip[3].z};
    columns[3] = {clip[0].w, clip[1].w, clip[2].w, clip[3].w};
}

void fillTexMatrix(const State& state, const DrawFrame& frame, const GXTexGen& gen, Row* rows) {
    // Matrix ids are three apart, so GX_TEXMTX0 + 6 is the third matrix.
    const Mtx matrix = gen.matrix == GX_IDENTITY ? Mtx{} : state.tex[(gen.matrix - GX_TEXMTX0) / 3];
    // The shader part reserves three rows even when a coordinate has two components.
    for (int i = 0; i < 3; ++i) {
        rows[i] = matrixRow(matrix, i);
        if (gen.source == GX_TG_POS) rows[i] = scaled(rows[i], frame.positionScale);
        if (gen.source < GX_TG_TEX0) continue;
        // Only x and y come from the vertices; the shader puts 1 in the other two places, and
        // these must not be scaled.
        rows[i].x *= frame.coordScale;
        rows[i].y *= frame.coordScale;
    }
}

Row lightRanges(const State& state) {
    // Begin and end for the first channel in x and y, for the second in z and w, counted in lights
    // and not rows: with 3 and 2 lights, 0, 3, 3, 5. A channel's lights count even if it isn't
    // lit, just as fillLights packs them.
    const int first = std::popcount(state.channel[0].lights), second = std::popcount(state.channel[1].lights);
    return {0, float(first), float(first), float(first + second)};
}

void fillLight(const GXLightObj& light, Row* rows) {
    const bool directional = light.kind == GX_LIGHT_DIRECTIONAL;
    const float* d = light.direction;
    const float* p = light.position;
    // 0 tells the shader that the light is directional and also switches off its fading with
    // distance.
    const float inverse = directional ? 0 : 1 / std::max(light.radius, 1e-6f);
    // Without a cone every angle lies inside; a hard edge is a very steep one.
    float cosine = -2, steepness = 1;
    if (light.kind == GX_LIGHT_SPOT || light.kind == GX_LIGHT_SOFTSPOT) {
        cosine = std::cos(light.cone);
        // The soft edge rises from 0 at the cone's edge to 1 on its axis. A cosine of 0.5 gives a
        // steepness of 2, so a direction with a cosine of 0.75 gets half the light.
        steepness = light.kind == GX_LIGHT_SPOT ? 1e4f : 1 / std::max(1 - cosine, 1e-6f);
    }
    // For a directional light, the way to the light is the reverse of its direction.
    rows[0] = directional ? Row{-d[0], -d[1], -d[2], cosine} : Row{p[0], p[1], p[2], cosine};
    rows[1] = {d[0], d[1], d[2], inverse};
    rows[2] = toRow(light.color);
    rows[2].w = steepness;
}

}  // namespace

void fillVertex(const std::vector<Slot>& slots, const State& state, const DrawFrame& frame, Row* rows) {
    for (const Slot& slot : slots) {
        // The caller provides room for each slot's rows: four for Clip, three for the other
        // matrices, one for the rest.
        Row* row = rows + slot.at;
        switch (slot.kind) {
            case Slot::Clip:
                fillClip(state, frame, row);
                break;
            case Slot::Eye:
                for (int i = 0; i < 3; ++i) row[i] = scaled(matrixRow(state.position, i), frame.positionScale);
                break;
            case Slot::Normal:
                for (int i = 0; i < 3; ++i) row[i] = matrixRow(state.normal, i);
                break;
            case Slot::Ambient:
                *row = toRow(state.channel[slot.index].ambientColor);
                break;
            case Slot::Material:
                *row = toRow(state.channel[slot.index].materialColor);
                break;
            case Slot::Lights:
                *row = lightRanges(state);
                break;
            case Slot::TexMatrix:
                fillTexMatrix(state, frame, state.gen[slot.index], row);
                break;
            case Slot::Depth: {
                // The dot product with the position gives 0 at the start of the fog and 1 at its
                // end. From 10 to 30 the share is 0.05, and a depth of 20 gives 20 * 0.05 - 0.5 =
                // 0.5. The lower limit avoids dividing by zero when both are equal.
                const float share = 1 / std::max(state.fog.end - state.fog.start, 1e-6f);
                *row = scaled(matrixRow(state.position, 2) * -share, frame.positionScale);
                row->w -= state.fog.start * share;
                break;
            }
            default:
                break;
        }
    }
}

void fillFragment(const std::vector<Slot>& slots, const State& state, IntegerRow* rows) {
    for (const Slot& slot : slots) {
        IntegerRow& row = rows[slot.at];
        switch (slot.kind) {
            case Slot::Register: {
                const GXColorS10& reg = state.reg[slot.index];
                row = {reg.r, reg.g, reg.b, reg.a};
                break;
            }
            case Slot::Constant:
                row = toIntegers(state.k[slot.index]);
                break;
            case Slot::FogColor:
                row = toIntegers(state.fog.color);
                break;
            case Slot::MapSize: {
                const Texture* texture = state.map[slot.index].texture;
                // A map without a texture counts as one texel, so the size is not zero.
                row = texture ? IntegerRow{texture->width(), texture->height()} : IntegerRow{1, 1};
                break;
            }
            case Slot::Warp:
                // A warp matrix takes two rows, the one at the slot and the next.
                for (int i = 0; i < 2; ++i) rows[slot.at + i] = toBits(state.warp[slot.index].m[i]);
                break;
            case Slot::Reference:
                row = {state.alphaTest.reference};
                break;
            default:
                break;
        }
    }
}

int fillLights(const State& state, Row* rows) {
    Row* end = rows;
    for (const GXChannel& channel : state.channel) {
        for (int i = 0; i < GX_MAX_LIGHT; ++i) {
            // A light that both channels use is written twice, so that each channel's lights lie
            // together.
            if (!(channel.lights & 1 << i)) continue;
            fillLight(state.light[i], end);
            end += kLightRows;
        }
    }
    return int(end - rows);
}

}  // namespace gx
