// Which level's finds open which puzzle. None opens yet.
#pragma once

namespace TilePuzzleNames {
enum eThumbID : int { eThumbID_MAX = 42 };
}
namespace JisawPuzzleNames {
enum eThumbID : int { eThumbID_MAX = 18 };
}

inline bool GotAllJigsawPieces(JisawPuzzleNames::eThumbID) { return false; }
