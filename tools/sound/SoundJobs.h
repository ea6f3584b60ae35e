#pragma once

class JobList;

// Adds the jobs that make sounds, the creatures' cries and the music.
void AddSoundJobs(JobList& jobs);
