#pragma once

class JobList;

// The jobs that pack scenes, screens and all other layouts, and looks.
void AddLayoutJobs(JobList& jobs);
