// Decodes a JPEG picture that reaches to the stream's end. Null, with a report, when it is damaged.
#pragma once

struct RwImage;
struct RwStream;

RwImage* JPEG_StreamRead(RwStream* stream);
