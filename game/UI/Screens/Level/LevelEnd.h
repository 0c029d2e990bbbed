// What every way out of a level does, won or not.
#pragma once

namespace LevelEnd {

void HideDisplay();  // until the next level starts
// Puzzles and statistics, in the next tick; no zone is loaded before. The level's statistics must have been sent.
void Save();
void SaveUnfinished();  // with the statistics of the zone that is being played

}  // namespace LevelEnd
