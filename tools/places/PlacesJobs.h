#pragma once

class JobList;

// One job for each map: its picture, its tiles, its events and what people say there. And those of tall grass and of
// the things that people find.
void AddPlacesJobs(JobList& jobs);
