// How OpenGL is told of a vertex format.
#pragma once

#include <epoxy/gl.h>

#include "platform/gx/VertexBuffer.h"

namespace gx {

// Leaves the new array and both buffers bound.
GLuint makeVertexArray(const VertexFormat& format, GLuint vertices, GLuint indices);

}  // namespace gx
