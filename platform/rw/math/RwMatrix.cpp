/*
 * Builds, joins, inverts and classifies transformations. Translation, scaling and rotation are
 * each made in a local matrix and handed to Combine, which replaces the target or multiplies it on
 * one side. The flags travel with the numbers: a product keeps just the bits that both factors
 * have, RwMatrixUpdate drops them, and RwMatrixOptimize measures the axes to set them anew.
 */
#include "platform/rw/math/RwMatrix.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwV3d.h"

namespace {

// The bits managed here; RwMatrixUpdate and RwMatrixOptimize leave the other bits of `flags`
// alone.
constexpr RwUInt32 kTypeBits = rwMATRIXTYPEORTHONORMAL | rwMATRIXINTERNALIDENTITY;
// Held against squared lengths, so axes from about 0.995 to 1.005 long count as unit vectors.
constexpr RwReal kTolerance = 0.01f;

RwV3d Direction(const RwV3d& v, const RwMatrix& m) { return m.right * v.x + m.up * v.y + m.at * v.z; }

void Combine(RwMatrix* matrix, const RwMatrix& transform, RwOpCombineType combine) {
    switch (combine) {
        case rwCOMBINEREPLACE:
            *matrix = transform;
            break;
        case rwCOMBINEPRECONCAT:
            // The new transformation acts first, in the matrix's own space. Moving by (1, 0, 0)
            // before a scaling by 2 shifts the position by 2, while rwCOMBINEPOSTCONCAT shifts it
            // by 1.
            RwMatrixMultiply(matrix, &transform, matrix);
            break;
        case rwCOMBINEPOSTCONCAT:
            RwMatrixMultiply(matrix, matrix, &transform);
            break;
    }
}

}  // namespace

void RwMatrixSetIdentity(RwMatrix* matrix) {
    *matrix = RwMatrix{};
    // A default matrix has the identity's numbers but no flags.
    matrix->flags = kTypeBits;
}

void RwMatrixMultiply(RwMatrix* out, const RwMatrix* a, const RwMatrix* b) {
    // Built aside, because writing to `out` directly could change a factor that is still being
    // read.
    RwMatrix product;
    product.right = Direction(a->right, *b);
    product.up = Direction(a->up, *b);
    product.at = Direction(a->at, *b);
    product.pos = Direction(a->pos, *b) + b->pos;
    product.flags = a->flags & b->flags & kTypeBits;
    *out = product;
}

void RwMatrixTransform(RwMatrix* matrix, const RwMatrix* transform, RwOpCombineType combine) {
    Combine(matrix, *transform, combine);
}

void RwMatrixTranslate(RwMatrix* matrix, const RwV3d* translation, RwOpCombineType combine) {
    RwMatrix transform;
    transform.pos = *translation;
    transform.flags = rwMATRIXTYPEORTHONORMAL;
    Combine(matrix, transform, combine);
}

void RwMatrixScale(RwMatrix* matrix, const RwV3d* scale, RwOpCombineType combine) {
    // Its flags stay 0, since scaled axes lose their unit length; the product then loses its bits
    // too.
    RwMatrix transform;
    transform.right.x = scale->x;
    transform.up.y = scale->y;
    transform.at.z = scale->z;
    Combine(matrix, transform, combine);
}

void RwMatrixRotate(RwMatrix* matrix, const RwV3d* axis, RwReal degrees, RwOpCombineType combine) {
    const RwV3d n = RwV3dNormalize(*axis);
    const RwReal radians = degrees * 0.017453292519943295f;
    const RwReal s = std::sin(radians), c = std::cos(radians);
    const auto turned = [&](const RwV3d& v) {
        // Rodrigues' formula, for a unit axis n. With n = (0, 1, 0) and 90 degrees, (1, 0, 0)
        // becomes (0, 0, -1).
        return v * c + RwV3dCrossProduct(n, v) * s + n * (RwV3dDotProduct(n, v) * (1 - c));
    };
    RwMatrix transform;
    transform.right = turned(transform.right);
    transform.up = turned(transform.up);
    transform.at = turned(transform.at);
    transform.flags = rwMATRIXTYPEORTHONORMAL;
    Combine(matrix, transform, combine);
}

bool RwMatrixInvert(RwMatrix* out, const RwMatrix* in) {
    const RwMatrix m = *in;
    const RwV3d x = RwV3dCrossProduct(m.up, m.at);
    const RwV3d y = RwV3dCrossProduct(m.at, m.right);
    const RwV3d z = RwV3dCrossProduct(m.right, m.up);
    const RwReal determinant = RwV3dDotProduct(m.right, x);
    const RwReal scale = 1 / determinant;
    // Besides a determinant of 0 this catches NaN and values so small that their reciprocal
    // overflows.
    if (!std::isfinite(scale) || determinant == 0) {
        RwMatrixSetIdentity(out);
        return false;
    }
    RwMatrix inverse;
    // The cross products become columns: `right` taken through the inverse gives its dot products
    // with x, y and z, scaled, which is (1, 0, 0).
    inverse.right = RwV3d{x.x, y.x, z.x} * scale;
    inverse.up = RwV3d{x.y, y.y, z.y} * scale;
    inverse.at = RwV3d{x.z, y.z, z.z} * scale;
    // Needs the finished axes of the inverse. A scaling by 2 with position (4, 0, 0) gets (-2, 0,
    // 0).
    inverse.pos = -Direction(m.pos, inverse);
    inverse.flags = m.flags & kTypeBits;
    *out = inverse;
    return true;
}

void RwMatrixOrthoNormalize(RwMatrix* out, const RwMatrix* in) {
    RwMatrix m = *in;
    // The direction of `at` is kept, and `up` only helps to find `right`; it is then rebuilt at a
    // right angle to both.
    m.at = RwV3dNormalize(m.at);
    m.right = RwV3dNormalize(RwV3dCrossProduct(m.up, m.at));
    m.up = RwV3dCrossProduct(m.at, m.right);
    m.flags = rwMATRIXTYPEORTHONORMAL;
    // Axes that span no space leave nothing to keep but the position.
    if (!(RwV3dDotProduct(m.up, m.up) > 0.5f)) {
        // NaN gets here too, because the comparison is negated.
        m = RwMatrix{};
        m.pos = in->pos;
        m.flags = rwMATRIXTYPEORTHONORMAL;
    }
    *out = m;
}

void RwMatrixUpdate(RwMatrix* matrix) { matrix->flags &= ~kTypeBits; }

void RwMatrixOptimize(RwMatrix* matrix) {
    RwUInt32 flags = 0;
    if (_rwMatrixNormalError(matrix) <= kTolerance) {
        flags |= rwMATRIXTYPENORMAL;
    }
    if (_rwMatrixOrthogonalError(matrix) <= kTolerance) {
        // 3 & ~1 leaves 2, the bit for right angles; the full mask needs both tests to pass.
        flags |= rwMATRIXTYPEORTHONORMAL & ~rwMATRIXTYPENORMAL;
    }
    const auto same = [](const RwV3d& a, RwReal x, RwReal y, RwReal z) { return a.x == x && a.y == y && a.z == z; };
    if (same(matrix->right, 1, 0, 0) && same(matrix->up, 0, 1, 0) && same(matrix->at, 0, 0, 1) &&
        same(matrix->pos, 0, 0, 0)) {
        flags |= rwMATRIXINTERNALIDENTITY;
    }
    matrix->flags = (matrix->flags & ~kTypeBits) | flags;
}

RwReal _rwMatrixNormalError(const RwMatrix* matrix) {
    const auto error = [](const RwV3d& axis) { return std::fabs(RwV3dDotProduct(axis, axis) - 1); };
    return std::max({error(matrix->right), error(matrix->up), error(matrix->at)});
}

RwReal _rwMatrixOrthogonalError(const RwMatrix* matrix) {
    // For unit axes these are the cosines of the angles between them, 0 at right angles.
    return std::max({std::fabs(RwV3dDotProduct(matrix->right, matrix->up)),
                     std::fabs(RwV3dDotProduct(matrix->up, matrix->at)),
                     std::fabs(RwV3dDotProduct(matrix->at, matrix->right))});
}

// The result is complete before `out` is written, so `out` may be `in`.
void RwV3dTransformPoint(RwV3d* out, const RwV3d* in, const RwMatrix* matrix) {
    *out = Direction(*in, *matrix) + matrix->pos;
}

void RwV3dTransformPoints(RwV3d* out, const RwV3d* in, RwInt32 count, const RwMatrix* matrix) {
    for (RwInt32 i = 0; i < count; ++i) {
        RwV3dTransformPoint(&out[i], &in[i], matrix);
    }
}

void RwV3dTransformVector(RwV3d* out, const RwV3d* in, const RwMatrix* matrix) { *out = Direction(*in, *matrix); }
