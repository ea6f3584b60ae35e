#pragma once

class JobList;

// The jobs that turn the world's tables and texts into the files that the game reads.
void AddWorldJobs(JobList& jobs);
