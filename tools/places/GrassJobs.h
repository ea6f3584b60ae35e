#pragma once

#include "Json.h"
#include "Vec2.h"

class JobList;
class Paper;

// Tall grass, which stands on maps as tiles of its own: at rest, parted by feet, splashing, and shaken from inside.
void AddGrassJobs(JobList& jobs);

// Lays the grass of a kind, at rest, on a tile of a map's working picture.
void DrawGrassAtRest(Paper& paper, const Json& kind, Vec2 corner);
