#pragma once

class JobList;

// One job for each person: the frames of all movements on the map.
void AddPeopleJobs(JobList& jobs);
