#pragma once

class JobList;

// The jobs that pack scenes, screens and all other layouts, and say which fonts the game uses.
void AddLayoutJobs(JobList& jobs);
