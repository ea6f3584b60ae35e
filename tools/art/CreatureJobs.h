#pragma once

class JobList;

// One job for each species: its bodies from the front and from behind, usual and cosmic, and its preview.
void AddCreatureJobs(JobList& jobs);
