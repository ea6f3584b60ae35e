#pragma once

class JobList;

// One job for each animal that may walk behind the hero.
void AddPetJobs(JobList& jobs);
