#pragma once

class JobList;

// Paints content/worldmap/ into the picture of the travel screen, by the painter of all maps.
void AddWorldMapJob(JobList& jobs);
