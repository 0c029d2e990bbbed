// The shaders that the places and windows of the game need. They are built behind the splash, where nobody notices:
// later each of them would hold a picture up.
#pragma once

void BuildShaders();
