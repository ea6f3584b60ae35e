#pragma once

class JobList;

// The jobs that say which fonts the game uses, and bring their letters along.
void AddFontJobs(JobList& jobs);
