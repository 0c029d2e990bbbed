// Who reads which type of resource. A type that isn't here gives its raw bytes, with a zero behind them: collision
// shapes ("BDYN"), tables ("CSV") and pictures ("JPEG") are taken as they are.
#pragma once

namespace ResourceLoader {

void RegisterLoaders();

}  // namespace ResourceLoader
