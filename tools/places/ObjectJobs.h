#pragma once

class JobList;

// One job for each thing that can be picked up, broken or moved on a map: a body like those of people.
void AddObjectJobs(JobList& jobs);
