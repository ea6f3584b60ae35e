#pragma once

class JobList;

// What moves in tall grass: a tile of it that is parted by feet, splashes, or is shaken from inside.
void AddGrassJobs(JobList& jobs);
